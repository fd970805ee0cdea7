#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Label.h"
#include "media/AppVideoPlayer.h"

/// Small manual tests of single parts: kasplayer --scene debug/Probes
namespace Kas {

/// Logs the metrics of a label's font and glyphs.
class ProbeTest : public Component {
 public:
  FIELD(Ref<Label>, Text);
  METHOD(OnButtonClick);
};

/// Draws one glyph directly, without a label.
class SrpiteManagerMeshTest : public Graphic {
 public:
  FIELD(Ref<Label>, DummyTextLabel);  // gives the font
  void Draw(QuadBatch& batch, const DrawContext& context) override;
  bool CheckForChange() override { return false; }
};

/// Reads and writes some of a word's bits.
struct BitTest {
  static uint32_t GetBits(uint32_t n, int shift, int length) { return n >> (shift & 31) & GetMask(length); }
  /// Bits of the value beyond `length` aren't masked off.
  static uint32_t SetBits(uint32_t n, int shift, int length, uint32_t value) {
    return value << (shift & 31) | (n & ~(GetMask(length) << (shift & 31)));
  }

 private:
  static uint32_t GetMask(int length) { return (1u << (length & 31)) - 1; }
};

/// Logs which buttons are clicked. Keys replace the pad here (Hid::UseKeyboard).
class AppUiManagerTestScene : public Component {
 public:
  METHOD(OnButtonClick, Object& button);
  void Start() override;
};

/// Plays a movie when any key is pressed.
class AppVideoPlayerDemo : public Component {
 public:
  FIELD(Ref<AppVideoPlayer>, VideoPlayer);
  METHOD(OnPlayButtonClick);
  void Update() override;
};

/// Counts presses of the right face button. Select saves the count in the preferences file, Start deletes the file.
class TestPlayerSlot : public Component {
 public:
  FIELD(Ref<Label>, TextArea);
  void Start() override;
  void Update() override;

 private:
  int counter_ = 0;
};

}  // namespace Kas
