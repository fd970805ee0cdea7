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
    auto rect = Templates::Get(part.Screen).GetDescendant(part.Path).Get<Rect>();
    auto middle = rect->GetWorldCenter(), size = rect->GetFullSize();
    return {960 + middle.X - size.X / 2, 540 - middle.Y - size.Y / 2, size.X, size.Y};
  }
  /// Compares an area with the smallest area around all of these parts.
  static void Compare(Area expected, std::initializer_list<Part> parts) {
    Area combined = GetArea(*parts.begin());
    for (auto& part : parts) {
      auto area = GetArea(part);
      float right = std::max(combined.X + combined.Width, area.X + area.Width);
      float bottom = std::max(combined.Y + combined.Height, area.Y + area.Height);
      combined.X = std::min(combined.X, area.X), combined.Y = std::min(combined.Y, area.Y);
      combined.Width = right - combined.X, combined.Height = bottom - combined.Y;
    }
    std::array actualValues{combined.X, combined.Y, combined.Width, combined.Height};
    std::array expectedValues{expected.X, expected.Y, expected.Width, expected.Height};
    for (size_t i = 0; i < actualValues.size(); ++i)
      EXPECT_NEAR(actualValues[i], expectedValues[i], 0.01)
          << "XYWH"[i] << " of " << parts.begin()->Screen << ", " << parts.begin()->Path;
  }
  static void CompareMiddle(Point expected, const Part& part) {
    auto area = GetArea(part);
    EXPECT_NEAR(area.X + area.Width / 2, expected.X, 0.01) << part.Screen << ", " << part.Path;
    EXPECT_NEAR(area.Y + area.Height / 2, expected.Y, 0.01) << part.Screen << ", " << part.Path;
  }
  static Area Move(Area area, float distance) { return {area.X + distance, area.Y, area.Width, area.Height}; }
};

/// If a button of a screen is moved, this test says what else has to move with it.
TEST_F(FrontLayoutTest, TheScreensHaveTheirPartsWhereTheCoresPictureExpectsThem) {
  Compare(Ka1Room.Stick, {{"story/TansakuView", "Stick"}});
  Compare(Ka1Room.Eye, {{"story/TansakuView", "Eye"}, {"story/TansakuView", "Eye/Word"}});
  Compare(Ka1Room.TopButtons, {{"story/TansakuView", "Exit/Touch"}, {"blue/TopButton", "Touch"}});
  Compare(Ka2Room.Stick, {{"story/Ka2TansakuView", "Stick"}});
  Compare(Ka2Room.Eye, {{"story/Ka2TansakuView", "Eye"}});
  Compare(Ka2Room.TopButtons, {{"story/Ka2TansakuView", "Exit/Touch"}, {"car/TopButton", "Touch"}});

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

  CompareMiddle(TellButton, {"trial/ClimaxInferView", "Tell"});
  auto dusk = GetArea({"trial/Ka2PomeliGameView", "Dusk/Above"});
  EXPECT_EQ(dusk.Y + dusk.Height, -LampMothHeadroom);

  Compare(LeftPage, {{"blue/Book", "LeftPaper"}});
  Compare(RightPage, {{"blue/Book", "RightPaper"}});
  Compare(RightPage, {{"pocketbook/Ka2PbReport", "Window"}});
  Compare(RightPage, {{"pocketbook/Ka2PbMap", "Window"}});
}

}  // namespace Kas::Standin
