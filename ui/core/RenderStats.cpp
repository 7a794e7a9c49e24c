#include "ui/core/RenderStats.h"

#include <algorithm>

namespace ui {

namespace {

int lastDraws = 0;
int lastTextures = 0;
int maxDraws = 0;
int maxTextures = 0;
int maxVertices = 0;
int frames = 0;

}  // namespace

void RenderStats::reset() {
  lastDraws = drwCnt;
  maxDraws = std::max(maxDraws, drwCnt);
  maxVertices = std::max(maxVertices, outVert);
  if (++frames > TIME_STORE_MAX_VALUES) frames = maxDraws = maxTextures = maxVertices = 0;
  lastTextures = textureCnt;
  maxTextures = std::max(maxTextures, textureCnt);
  drwCnt = textureCnt = 0;
}

std::string RenderStats::getText() {
  auto text = [](int number) { return std::to_string(number); };
  return text(lastDraws) + "|" + text(maxDraws) + " (" + text(lastTextures) + "|" + text(maxTextures) + ") " +
         text(outVert) + "(" + text(maxVertices) + ")";
}

}  // namespace ui
