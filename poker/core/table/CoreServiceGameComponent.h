#pragma once

#include "poker/core/service/CoreServiceComponentCollection.h"
#include "poker/data/client/GameClientData.h"

namespace poker {

class Bufferizer;
class CoreGameCommandFactory;
class GameModel;
class IGameController;
class TableData;

// One task of the game model, for one table. Before the player jumps to the next one it is half destroyed: the server's
// messages don't reach it any more, while the screen still stands.
class CoreServiceGameComponent : public CoreServiceComponent {
  RT_CLASS(CoreServiceGameComponent, CoreServiceComponent)
 public:
  GameModel& model() const { return *model_; }
  rt::Ref<GameClientData> me() const;  // the own client, or null
  void setModel(GameModel* model);
  void semiDestroy();
  bool semiDestroyed() const { return semiDestroyed_; }

 protected:
  virtual void semiDestroy_();  // by default of the subcomponents
  void destroy_() override;

  XProxyData* xproxy() const override;  // of the model
  RoomData* room() const override;      // of the table
  TableData* table() const;
  Bufferizer& bufferizer() const;
  core::EvDispatcher& proxy() const;  // the game's events
  CoreGameCommandFactory& commandFactory() const;
  IGameController& controller() const;
  std::unique_ptr<CoreServiceComponentCollection> createCollection() const override;

  template <class T, class H>
  void xlisten(std::string_view type, T* object, H handler, int priority = 0) {
    if (!semiDestroyed_) messages_.listen(messageSource(), type, object, handler, priority);
  }

 private:
  rt::EventDispatcher* messageSource() const;

  GameModel* model_ = nullptr;  // which owns it
  core::Bag messages_;
  bool semiDestroyed_ = false;
};

// Its components are those of one table.
class CoreServiceGameComponentCollection : public CoreServiceComponentCollection {
 public:
  void setModel(GameModel* model);
  void semiDestroy();
};

}  // namespace poker
