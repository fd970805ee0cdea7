#include "protocol/game/DrawFrame.h"

#include "protocol/Table.h"

namespace Kas::Game {

REGISTER_MESSAGE(DrawFrame);
REGISTER_MESSAGE(DrawFrame::GmoInfo);
REGISTER_MESSAGE(DrawFrame::FontInfo);
REGISTER_MESSAGE(DrawFrame::FontControlInfo);
REGISTER_MESSAGE(DrawFrame::BillboardInfo);
REGISTER_MESSAGE(DrawFrame::PolyInfo);
REGISTER_MESSAGE(DrawFrame::VtxDat);

}  // namespace Kas::Game
