#pragma once

#include <map>

#include "standin/Canvas.h"
#include "standin/Script.h"

namespace Kas::Standin {

/// Sprites, glyphs and polygons whose fields a story sets one by one, to test how the front end draws them. They are
/// sent with every frame until a line `clear`.
class Records {
 public:
  /// Executes a line such as `sprite 3 AlphaMode=2`. Only the command `letters` uses the text.
  void Execute(const Line& line, std::string_view text);
  const Game::DrawFrame& GetFrame() const { return frame_; }
  void Draw(Canvas& canvas, Pictures& pictures) const;

 private:
  struct Sprite {
    Sprite();
    SpriteMem Record{};
    std::string Picture;  // the picture to show, if the story names one
    bool IsBackground = false;
  };
  void SetSprite(const Line& line);
  void SetBox(const Line& line);
  void SetLetters(const Line& line, std::string_view text);
  void SetPolygon(const Line& line);

  std::map<int, Sprite> sprites_;
  std::map<int, FontControlInfoMem> boxes_;
  struct Letters {
    std::u16string Text;
    Canvas::Letter First;
  };
  std::map<int, Letters> letters_;
  Game::DrawFrame frame_;
};

}  // namespace Kas::Standin
