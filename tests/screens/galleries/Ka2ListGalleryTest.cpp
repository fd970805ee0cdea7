#include "engine/ui/EventSystem.h"
#include "screens/galleries/Ka2EventGalleryView.h"
#include "tests/screens/ViewTest.h"

namespace Kas {

class Ka2ListGalleryTest : public ViewTest<Ka2EventGalleryView> {
 protected:
  Ka2ListGalleryTest() : ViewTest("galleries/Ka2EventGalleryView") {
    for (int id = 0; id < 3; ++id) frame.Ka2EventGallery.Items.push_back({.Id = id, .Name = {'A'}, .Flag = 3});
  }
  /// Plays a mode for some seconds. Returns the last selection that the core was sent, or 0.
  int Play(int mode, double seconds) {
    using Mode = enum GameKa2::Ka2EventGallery::Mode;
    frame.Ka2EventGallery.Mode = Mode(mode);
    UpdateView(seconds);
    auto requests = TakeRequests<GameKa2::Ka2UpdateEventGalleryRequest>();
    return requests.empty() ? 0 : requests.back().Select;
  }
  void Choose(int id) { EventSystem::Highlight(view.Menu->Items.at(id)->GetObject()); }  // by keys
};

TEST_F(Ka2ListGalleryTest, TheCoreIsToldTheChosenRowOnEveryVisit) {
  for (int visit = 0; visit < 2; ++visit) {
    SCOPED_TRACE(visit);
    frame.KaFade.Sync = 1;
    EXPECT_EQ(Play(1, 0.1), 0);
    EXPECT_TRUE(view.Contents->IsActive());
    frame.KaFade.Sync = 0;  // the list opens once the core has faded in
    EXPECT_EQ(Play(3, 0), 1) << "the first row is chosen, whatever was chosen on the last visit";
    EXPECT_FALSE(view.OkButton->Interactable) << "OK is disabled while the list opens";
    Play(3, 0.5);
    EXPECT_TRUE(view.OkButton->Interactable);
    Choose(2);
    EXPECT_EQ(Play(3, 0.1), 3);
    Play(5, 0.3);
    EXPECT_FALSE(view.Menu->GetObject().IsActive()) << "the list is hidden while the evening plays";
    EXPECT_EQ(Play(3, 0.5), 3);
    Play(6, 0.6);
    EXPECT_FALSE(view.Contents->IsActive());
  }
}

/// The list may still be closing from the last visit.
TEST_F(Ka2ListGalleryTest, EachVisitHasItsListHoweverSoonItComes) {
  for (double pace : {0., 0.1, 0.15, 0.2, 1., 3.}) {
    SCOPED_TRACE(pace);
    for (double pause : {1., pace}) {
      frame.KaFade.Sync = 1;
      Play(1, 0.5);
      frame.KaFade.Sync = 0;
      Play(2, 0);
      EXPECT_FALSE(view.Menu->PlayOpenComplated) << "the list is still opening";
      EXPECT_EQ(Play(3, 1), 1);
      EXPECT_EQ(view.Menu->Items.size(), 3u);
      EXPECT_TRUE(view.OkButton->Interactable);
      Play(6, pause);
    }
    Play(0, 1);
  }
}

/// Things that can be bought show their price in their row.
TEST_F(Ka2ListGalleryTest, LockedRowsShowAHint) {
  enum { Locked, ForSale, Known = 3 };
  auto& items = frame.Ka2EventGallery.Items;
  items[0].Flag = Known;
  items[1].Flag = Locked;
  items[2].Flag = ForSale;
  Play(1, 0.1);
  Play(3, 0.5);
  for (auto [id, isLocked] : {std::pair(0, false), {1, true}, {2, false}}) {
    Choose(id);
    Play(3, 0.1);
    EXPECT_EQ(view.Hint->IsActive(), isLocked) << id;
  }
}

}  // namespace Kas
