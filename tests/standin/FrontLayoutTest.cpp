#include <algorithm>
#include <array>
#include <cmath>

#include "engine/ui/Rect.h"
#include "standin/FrontLayout.h"
#include "tests/SceneTest.h"

namespace Kas::Standin {

using namespace FrontLayout;

class FrontLayoutTest : public SceneTest {
 protected:
  struct Part {
    const char *Screen, *Path;
  };
  static Area GetArea(const Part& part) {
    auto rect = Templates::Get(part.Screen).GetPart(part.Path).Get<Rect>();
    auto middle = rect->GetWorldCenter(), size = rect->GetFullSize();
    return {960 + middle.X - size.X / 2, 540 - middle.Y - size.Y / 2, size.X, size.Y};
  }
  /// Around all of these.
  static void Compare(Area expected, std::initializer_list<Part> parts) {
    Area all = GetArea(*parts.begin());
    for (auto& part : parts) {
      auto area = GetArea(part);
      float right = std::max(all.X + all.Width, area.X + area.Width);
      float bottom = std::max(all.Y + all.Height, area.Y + area.Height);
      all.X = std::min(all.X, area.X), all.Y = std::min(all.Y, area.Y);
      all.Width = right - all.X, all.Height = bottom - all.Y;
    }
    std::array found{all.X, all.Y, all.Width, all.Height};
    std::array wanted{expected.X, expected.Y, expected.Width, expected.Height};
    for (size_t i = 0; i < found.size(); ++i)
      EXPECT_NEAR(found[i], wanted[i], 0.01)
          << "XYWH"[i] << " of " << parts.begin()->Screen << ", " << parts.begin()->Path;
  }
  static void CompareMiddle(Place expected, const Part& part) {
    auto area = GetArea(part);
    EXPECT_NEAR(area.X + area.Width / 2, expected.X, 0.01) << part.Screen << ", " << part.Path;
    EXPECT_NEAR(area.Y + area.Height / 2, expected.Y, 0.01) << part.Screen << ", " << part.Path;
  }
  static Area Move(Area area, float by) { return {area.X + by, area.Y, area.Width, area.Height}; }
};

/// Whoever moves a button finds here what has to move with it.
TEST_F(FrontLayoutTest, TheScreensHaveTheirPartsWhereTheCoresPictureExpectsThem) {
  Compare(Ka1Room.Stick, {{"story/TansakuView", "Stick"}});
  Compare(Ka1Room.Eye, {{"story/TansakuView", "Eye"}, {"story/TansakuView", "Eye/Word"}});
  Compare(Ka1Room.Ways, {{"story/TansakuView", "Exit/Touch"}, {"blue/TopButton", "Touch"}});
  Compare(Ka2Room.Stick, {{"story/Ka2TansakuView", "Stick"}});
  Compare(Ka2Room.Eye, {{"story/Ka2TansakuView", "Eye"}});
  Compare(Ka2Room.Ways, {{"story/Ka2TansakuView", "Exit/Touch"}, {"car/TopButton", "Touch"}});

  Compare(Plate, {{"story/Ka2EscapeView", "ItemDetail"}, {"story/Ka2EscapeView", "NumberUi"}});
  Compare(Dial, {{"story/Ka2EscapeView", "Dial:0"}});
  Compare(Move(Dial, 3 * DialStep), {{"story/Ka2EscapeView", "Dial:3"}});
  Compare(Shelf, {{"story/Ka2EscapeView", "Item:0"}});
  Compare(Move(Shelf, 5 * ShelfStep), {{"story/Ka2EscapeView", "Item:5"}});

  Compare(Dish, {{"story/LotterboxView", "Dish"}});
  Compare(Cord, {{"story/LotterboxView", "Cord"}});
  Compare(Dish, {{"story/Ka2LotterboxView", "Slot"}});
  Compare(Cord, {{"story/Ka2LotterboxView", "Cord"}});

  CompareMiddle({Lenses.X, Lenses.Y - LensRadius}, {"trial/Ka2HanronView", "Sword:3"});
  float angle = 3 * LensStep * 0.017453292f;
  CompareMiddle({Lenses.X + LensRadius * std::sin(angle), Lenses.Y - LensRadius * std::cos(angle)},
                {"trial/Ka2HanronView", "Sword:6"});

  CompareMiddle(Tell, {"trial/ClimaxInferView", "Tell"});
  auto dusk = GetArea({"trial/Ka2PomeliGameView", "Dusk/Above"});
  EXPECT_EQ(dusk.Y + dusk.Height, -AboveLampMoth);

  Compare(LeftPage, {{"blue/Book", "LeftPaper"}});
  Compare(RightPage, {{"blue/Book", "RightPaper"}});
  Compare(RightPage, {{"pocketbook/Ka2PbReport", "Window"}});
  Compare(RightPage, {{"pocketbook/Ka2PbMap", "Window"}});
}

}  // namespace Kas::Standin
