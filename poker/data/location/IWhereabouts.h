#pragma once

namespace poker {

class RoomData;
class TableData;

// Where the player is.
class IWhereabouts {
 public:
  virtual RoomData* room() const { return nullptr; }
  virtual TableData* table() const { return nullptr; }   // of the open game
  virtual bool undoIsAvalible() const { return false; }  // there is a table to jump back to

 protected:
  ~IWhereabouts() = default;
};

}  // namespace poker
