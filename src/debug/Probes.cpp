#include "debug/Probes.h"

#include "core/PlayerSlot.h"
#include "core/PrefsFormatter.h"
#include "engine/Log.h"
#include "engine/Unicode.h"
#include "engine/platform/Input.h"
#include "input/Hid.h"

namespace Kas {

REGISTER(ProbeTest);
REGISTER(SrpiteManagerMeshTest);
REGISTER(AppUiManagerTestScene);
REGISTER(AppVideoPlayerDemo);
REGISTER(TestPlayerSlot);

static Asset<Font> GetFont(const Label& label) { return label.Font ? label.Font : Asset<Font>::Get("jp"); }

void ProbeTest::OnButtonClick() {
  auto font = GetFont(*Text);
  Log::Info("ascentLine={}, descentLine={}", font->GetAscent(), font->GetDescent());
  std::string_view text = Text->Text;
  while (!text.empty()) {
    auto before = text;
    auto* glyph = font->FindGlyph(TakeCharacter(text));
    if (glyph)
      Log::Info("{}, height={}, horizontalAdvance={}, horizontalBearingX={}, horizontalBearingY={}",
                before.substr(0, before.size() - text.size()), glyph->Ink.Height, glyph->Advance, glyph->Ink.X,
                glyph->Ink.Y + glyph->Ink.Height);
  }
}

void SrpiteManagerMeshTest::Draw(QuadBatch& batch, const DrawContext& context) {
  auto& glyph = GetFont(*DummyTextLabel)->GetGlyph(U'を');
  auto& box = context.Rectangle;
  constexpr uint32_t yellow = 0xFF00FFFF;
  auto makeCorner = [&](float x, float y) {
    return QuadBatch::Corner{context.Placement({box.X + x * box.Width, box.Y + y * box.Height}), {x, y}, yellow};
  };
  batch.Add(glyph, {makeCorner(0, 1), makeCorner(0, 0), makeCorner(1, 1), makeCorner(1, 0)}, {.OutlineWidth = 0.1f},
            context.Clip);
}

void AppUiManagerTestScene::Start() { Hid::UseKeyboard = true; }
void AppUiManagerTestScene::OnButtonClick(Object& button) { Log::Info("Click {}", button.Name); }

void AppVideoPlayerDemo::OnPlayButtonClick() { VideoPlayer->StartPlay("movies/LogoMovieHalvor.mp4"); }

void AppVideoPlayerDemo::Update() {
  if (Input::Now().KeysPressed.any() && !VideoPlayer->IsPlaying()) OnPlayButtonClick();
}

void TestPlayerSlot::Start() { counter_ = PrefsFormatter::GetInt("counter"); }

void TestPlayerSlot::Update() {
  if (Hid::Down(PadNameEnum::ButtonRight)) ++counter_;
  if (Hid::Down(PadNameEnum::ButtonStart)) {
    counter_ = 0;
    PlayerSlot::DeleteFile();
  }
  if (Hid::Down(PadNameEnum::ButtonSelect)) {
    PrefsFormatter::SetInt("counter", counter_);
    PlayerSlot::Flush();
  }
  TextArea->Text = fmt::format("count:{}\n", counter_);
}

}  // namespace Kas
