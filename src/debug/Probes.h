#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Label.h"
#include "media/AppVideoPlayer.h"

/// Small trials of single pieces: kasplayer --scene debug/Probes
namespace Kas {

/// Tells the log how a label's font and its letters are measured.
class ProbeTest : public Component {
 public:
  FIELD(Ref<Label>, Text);
  METHOD(OnButtonClick);
};

/// One letter, drawn by hand.
class SrpiteManagerMeshTest : public Graphic {
 public:
  FIELD(Ref<Label>, DummyTextLabel);  // gives the font
  void Draw(QuadBatch& batch, const DrawPlace& place) override;
  bool TakeChange() override { return false; }
};

/// Pieces of a word's bits.
struct BitTest {
  static uint32_t GetBits(uint32_t n, int shift, int length) { return n >> (shift & 31) & GetMask(length); }
  /// The value isn't cut to the length.
  static uint32_t SetBits(uint32_t n, int shift, int length, uint32_t value) {
    return value << (shift & 31) | (n & ~(GetMask(length) << (shift & 31)));
  }

 private:
  static uint32_t GetMask(int length) { return (1u << (length & 31)) - 1; }
};

/// Keys select, whatever pad there is.
class AppUiManagerTestScene : public Component {
 public:
  METHOD(OnButtonClick, Object& button);
  void Start() override;
};

/// Any key plays the movie again.
class AppVideoPlayerDemo : public Component {
 public:
  FIELD(Ref<AppVideoPlayer>, VideoPlayer);
  METHOD(OnPlayButtonClick);
  void Update() override;
};

/// A number in the preferences file: the right face button counts, Select stores it, Start deletes the file.
class TestPlayerSlot : public Component {
 public:
  FIELD(Ref<Label>, TextArea);
  void Start() override;
  void Update() override;

 private:
  int counter_ = 0;
};

}  // namespace Kas
