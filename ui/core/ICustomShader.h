#pragma once

#include "runtime/gpu/GpuDevice.h"

namespace ui {

class AtlasTexture;

// A GPU program of a node's own. It takes the place of the default programs: the node's tint and alpha have no effect
// unless the program reads `fc[0]` and sets it itself. One object may serve many quads.
//
// The renderer calls `getProgram` when it switches to the program, then `uploadConstantsToGPU`, draws, and calls
// `clearGPU` when it leaves it. All of it happens when the batch is drawn, not when a quad is added.
class ICustomShader : public rt::Object {
 public:
  // Sets the program's registers and binds its further textures.
  virtual void uploadConstantsToGPU(rt::GpuDevice* context) = 0;
  // Unbinds what `uploadConstantsToGPU` bound beside the shared layout.
  virtual void clearGPU(rt::GpuDevice*) {}
  // The program for quads of that atlas (`ShaderSlot`); null while the context is unusable.
  virtual rt::GpuProgram* getProgram(const AtlasTexture& atlas) = 0;
  // Whether drawing with the other needs neither another program nor other constants. Asked of the same object too:
  // one that isn't equal to itself uploads its constants for each quad.
  virtual bool equal(const ICustomShader& other) const = 0;
  // Whether it draws the same until somebody marks a node or calls `ZeltoUI::wake`. Otherwise no frame rests that shows
  // it.
  virtual bool isSteady() const { return false; }
};

}  // namespace ui
