#pragma once

#include <map>

#include "standin/Canvas.h"
#include "standin/Script.h"

namespace Kas::Standin {

/// What a story puts into the frame's records itself, field by field, to try what the front end makes of it. It stays
/// in every frame until it is cleared.
class Records {
 public:
  /// Lines such as "sprite 3 AlphaMode=2"; those of letters have a text.
  void Set(const Line& line, std::string_view text);
  const Game::DrawFrame& GetFrame() const { return frame_; }
  void Draw(Canvas& canvas, Pictures& pictures) const;

 private:
  struct Sprite {
    Sprite();
    SpriteMem Record{};
    std::string Picture;  // whose texture it shows, if it names one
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
