#include "ui/core/BlendMode3D.h"

namespace ui {

using rt::BlendFactor;

constinit const BlendMode3D BlendMode3D::NORMAL{"NORMAL", BlendFactor::One, BlendFactor::OneMinusSourceAlpha};
constinit const BlendMode3D BlendMode3D::MULTIPLY{"MULTIPLY", BlendFactor::DestinationColor,
                                                  BlendFactor::OneMinusSourceAlpha};
constinit const BlendMode3D BlendMode3D::SCREEN{"SCREEN", BlendFactor::One, BlendFactor::OneMinusSourceColor};
constinit const BlendMode3D BlendMode3D::OVERLAY{"OVERLAY_1", BlendFactor::SourceAlpha, BlendFactor::DestinationAlpha};

}  // namespace ui
