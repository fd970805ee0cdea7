#include "standin/Records.h"

#include <fmt/format.h>

#include <type_traits>

#include "engine/Text.h"
#include "standin/Fields.h"

namespace Kas::Standin {

namespace {

// ---- fields by name

template <class T>
void Read(T& field, std::string_view text) {
  if constexpr (std::is_same_v<T, float>) {
    SetValue(FieldKind::Float, &field, text);
  } else {
    int32_t number = text == "true";
    if (text != "true" && text != "false") SetValue(FieldKind::Int32, &number, text);
    field = T(number);
  }
}

/// A single value counts for all items.
template <class T, size_t count>
void Read(T (&fields)[count], std::string_view text) {
  auto items = Split(text, ',');
  if (items.size() != 1 && items.size() != count)
    throw std::runtime_error(fmt::format("'{}' isn't {} numbers", text, count));
  for (size_t i = 0; i < count; ++i) Read(fields[i], items[items.size() == 1 ? 0 : i]);
}

/// Either all four corners, each with its place in the texture, or left, top, width and height for the whole texture.
void Read(SpriteMem::Vertex (&corners)[4], std::string_view text) {
  float values[16];
  bool isArea = Split(text, ',').size() == 4;
  if (!isArea) {
    Read(values, text);
    for (int i = 0; i < 4; ++i) corners[i] = {values[4 * i], values[4 * i + 1], values[4 * i + 2], values[4 * i + 3]};
    return;
  }
  float area[4];
  Read(area, text);
  constexpr float whole = 10000;  // stands for the texture's width or height
  for (int i = 0; i < 4; ++i) {
    bool isRight = i >= 2, isBelow = i % 2;
    corners[i] = {area[0] + isRight * area[2], area[1] + isBelow * area[3], isRight * whole, isBelow * whole};
  }
}

template <class Record>
struct RecordField {
  std::string_view Name;
  void (*Read)(Record& record, std::string_view text);
};

#define RECORD_FIELD(Name)                                                      \
  {                                                                             \
#Name, [](auto& record, std::string_view text) { Read(record.Name, text); } \
  }

constexpr RecordField<SpriteMem> spriteFields[] = {RECORD_FIELD(Pos),
                                                   RECORD_FIELD(Color),
                                                   RECORD_FIELD(AlphaMode),
                                                   RECORD_FIELD(SpriteType),
                                                   RECORD_FIELD(Rotation),
                                                   RECORD_FIELD(No),
                                                   RECORD_FIELD(TexFileNo),
                                                   RECORD_FIELD(Alpha),
                                                   RECORD_FIELD(OpacityMode),
                                                   RECORD_FIELD(Pri),
                                                   RECORD_FIELD(Disp_),
                                                   RECORD_FIELD(FilterX_),
                                                   RECORD_FIELD(FilterY_),
                                                   RECORD_FIELD(Triangle_),
                                                   RECORD_FIELD(Code),
                                                   RECORD_FIELD(FontType),
                                                   RECORD_FIELD(FontWaku),
                                                   RECORD_FIELD(FontOutlineThickness),
                                                   RECORD_FIELD(FontOutlineColor),
                                                   RECORD_FIELD(PalType),
                                                   RECORD_FIELD(SccisorPos),
                                                   RECORD_FIELD(Scale),
                                                   RECORD_FIELD(FontCx),
                                                   RECORD_FIELD(FontCy),
                                                   RECORD_FIELD(FontW),
                                                   RECORD_FIELD(FontH),
                                                   RECORD_FIELD(FontRotation),
                                                   RECORD_FIELD(IsFlag_),
                                                   RECORD_FIELD(IsFlashSprite_),
                                                   RECORD_FIELD(IsRight_),
                                                   RECORD_FIELD(IsCenter_),
                                                   RECORD_FIELD(IsBreakPoly_),
                                                   RECORD_FIELD(IsPoly_),
                                                   RECORD_FIELD(IsScreenShot_),
                                                   RECORD_FIELD(IsFullscreen_),
                                                   RECORD_FIELD(IsRightPatch_),
                                                   RECORD_FIELD(IsSccisorMode_),
                                                   RECORD_FIELD(IsAutosize_),
                                                   RECORD_FIELD(BmpNo)};

constexpr RecordField<FontControlInfoMem> boxFields[] = {
    RECORD_FIELD(No),        RECORD_FIELD(FadeSpeed),     RECORD_FIELD(Alpha),        RECORD_FIELD(DispFlag),
    RECORD_FIELD(HitFlag),   RECORD_FIELD(SpritePriMode), RECORD_FIELD(SccisorFlg),   RECORD_FIELD(OffsetPos),
    RECORD_FIELD(SpritePri), RECORD_FIELD(Pos),           RECORD_FIELD(Rot),          RECORD_FIELD(SccisorB),
    RECORD_FIELD(SccisorE),  RECORD_FIELD(SpriteFlag_),   RECORD_FIELD(InterfaceFlag)};

/// Some fields end in `_`, since the record has a function of the same name. Stories leave the `_` out.
template <class Record, size_t count>
void SetField(const RecordField<Record> (&fields)[count], Record& record, std::string_view name,
              std::string_view text) {
  for (auto& field : fields)
    if (name == field.Name.substr(0, field.Name.find('_'))) return field.Read(record, text);
  throw std::runtime_error(fmt::format("the record has no field '{}'", name));
}

/// Makes a polygon of vertices, each with x, y, z, u and v.
Game::DrawFrame::VtxDat MakeFan(std::string_view corners) {
  Game::DrawFrame::VtxDat data;
  auto add = [](Bytes& bytes, auto value) { bytes.append(reinterpret_cast<const char*>(&value), sizeof value); };
  constexpr int numbersPerCorner = 5;
  int count = 0;
  for (auto number : Split(corners, ',')) {
    float value;
    Read(value, number);
    add(data.Vb, value);
    if (++count % numbersPerCorner == 0) add(data.Vb, uint32_t(0xFFFFFFFF));
  }
  data.VbNum = count / numbersPerCorner;
  for (int i = 2; i < data.VbNum; ++i)
    for (int corner : {0, i - 1, i}) add(data.Ib, uint16_t(corner));
  data.IbNum = std::max(data.VbNum - 2, 0) * 3;
  return data;
}

}  // namespace

// ---- the story's lines

void Records::Execute(const Line& line, std::string_view text) {
  if (line.Command == "sprite") SetSprite(line);
  else if (line.Command == "box") SetBox(line);
  else if (line.Command == "letters") SetLetters(line, text);
  else if (line.Command == "polygon") SetPolygon(line);
  else if (line.Command == "clear") *this = {};
  else line.ReadFields(0, [&](auto name, auto value) { SetField(frame_.GetMessageType(), &frame_, name, value); });
}

Records::Sprite::Sprite() {
  Record.AlphaMode = Game::CoreBlendMode::BlendAlpha;
  Record.Alpha = 255;
  Record.Scale = 1;
  Record.Pri = 50;
  Record.Disp_ = Record.FilterX_ = Record.FilterY_ = 1;
  std::fill_n(Record.Color, 4, -1);
}

void Records::SetSprite(const Line& line) {
  auto& sprite = sprites_[int(line.GetNumber(0, 0))];
  line.ReadFields(1, [&](std::string_view name, std::string_view value) {
    bool isPicture = name == "TexFileNo" && !value.empty() && std::isalpha(uint8_t(value[0]));
    if (name == "TexFileNo") sprite.Picture = isPicture ? value : "";
    if (name == "Kind") sprite.IsBackground = value == "0";
    else if (!isPicture) SetField(spriteFields, sprite.Record, name, value);
  });
}

void Records::SetBox(const Line& line) {
  int number = int(line.GetNumber(0, 0));
  if (number < 0 || number >= Canvas::BoxCount) line.Fail(fmt::format("there is no text box {}", number));
  auto [found, isNew] = boxes_.try_emplace(number);
  auto& box = found->second;
  if (isNew) {
    box.DispFlag = box.SpriteFlag_ = 1;
    box.Alpha = 255;
    box.SpritePri = 300;
  }
  line.ReadFields(1, [&](auto name, auto value) { SetField(boxFields, box, name, value); });
}

void Records::SetLetters(const Line& line, std::string_view text) {
  auto& [letters, first] = letters_[int(line.GetNumber(0, 0))];
  letters = ToUtf16(text);
  first = {.Disp = Game::DrawFrame::FontDisp::On, .SizeX = 1, .Alpha = 255, .Scale = {.X = 1, .Y = 1}};
  line.ReadFields(1, [&](auto name, auto value) { SetField(first.GetMessageType(), &first, name, value); });
}

void Records::SetPolygon(const Line& line) {
  int number = int(line.GetNumber(0, 0));
  auto& polygons = frame_.PolyInfos;
  std::erase_if(polygons, [=](auto& polygon) { return polygon.No == number; });
  auto& polygon = polygons.emplace_back();
  polygon.No = number;
  polygon.Type = Game::DrawFrame::PolyType::Tex;
  polygon.AlphaMode = Game::CoreBlendMode::BlendAlpha;
  polygon.Color = {.R = 255, .G = 255, .B = 255, .A = 255};
  line.ReadFields(1, [&](std::string_view name, std::string_view value) {
    if (name == "Corners") polygon.VtxPoly = MakeFan(value);
    else SetField(polygon.GetMessageType(), &polygon, name, value);
  });
}

void Records::Draw(Canvas& canvas, Pictures& pictures) const {
  for (auto& [number, box] : boxes_) canvas.SetBox(number, box);
  for (auto& [number, sprite] : sprites_) {
    auto record = sprite.Record;
    if (!sprite.Picture.empty()) {
      auto& picture = pictures.Get(sprite.Picture);
      if (!picture.IsReady) continue;
      record.TexFileNo = picture.Number;
    }
    canvas.Add(record, sprite.IsBackground);
  }
  for (auto& [number, letters] : letters_) canvas.Write(letters.Text, letters.First);
}

}  // namespace Kas::Standin
