#include "tests/standin/Player.h"

#include <fmt/ranges.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>

#include "core/SharedRecords.h"
#include "core/UnicomSerializer.h"
#include "engine/assets/PackFileSystem.h"
#include "protocol/game/Adventure.h"
#include "protocol/game/Camera.h"
#include "protocol/game/Files.h"
#include "protocol/game/Link.h"
#include "protocol/game/Media.h"
#include "protocol/game/Menus.h"
#include "protocol/game/Models.h"
#include "protocol/game/PocketbookLists.h"
#include "protocol/game/Textures.h"
#include "protocol/game_ka2/Adventure.h"
#include "protocol/game_ka2/Queries.h"
#include "protocol/game_ka2/Title.h"
#include "standin/Canvas.h"

extern "C" int32_t DllTest(uint8_t* buffer, int32_t bufferSize, int32_t (*send)(int32_t), Kas::SpriteMem* sprites,
                           Kas::FontControlInfoMem* boxes);

namespace Kas::Standin {

std::string ReadStory(const std::string& title) {
  auto packs = std::filesystem::read_symlink("/proc/self/exe").replace_filename("packs") / title;
  return PackFileSystem(packs / ("common-" + title + "-all.tp"))
      .ReadAllBytes("static/" + title + "/all/" + title + "_data.wad");
}

std::string GetStoryFile(pid_t process, const char* extension) {
  return std::filesystem::temp_directory_path() / fmt::format("kas-story-{}{}", process, extension);
}

void Player::Play(const std::string& story) {
  storyFile_ = GetStoryFile(getpid(), ".txt");
  std::ofstream(storyFile_) << story;
  current = this;
  std::vector<uint8_t> buffer(1 << 20);
  buffer_ = buffer;
  EXPECT_EQ(DllTest(
                buffer.data(), int32_t(buffer.size()), [](int32_t size) { return current->Answer(size); },
                SpriteMemBlock, FontControlInfoMemBlock),
            0);
  std::filesystem::remove(storyFile_);
  if (!KeepsProfile) std::filesystem::remove(GetStoryFile(getpid(), ".kept"));
}

std::vector<SpriteMem> Player::GetSprites(const std::string& name) const {
  std::vector<SpriteMem> sprites;
  for (auto& sprite : SpriteMemBlock)
    if (auto picture = Pictures.find(sprite.TexFileNo); picture != Pictures.end() && picture->second == name)
      sprites.push_back(sprite);
  return sprites;
}

std::vector<SpriteMem> Player::TakeSprites(const std::string& name) const {
  auto sprites = GetSprites(name);
  for (auto& sprite : SpriteMemBlock) sprite.TexFileNo = -1;
  return sprites;
}

std::optional<int> Player::GetOrder(const std::string& name) const {
  auto sprites = GetSprites(name);
  return sprites.empty() ? std::optional<int>() : sprites[0].Pri;
}

int32_t Player::Answer(int32_t size) {
  answers_.clear();
  auto batch = std::string(reinterpret_cast<const char*>(buffer_.data()), size_t(size));
  BatchReader reader(batch);
  while (auto message = reader.Read()) Take(message);
  if (batches_ == 0 && SendsVolumesFirst) Add(Options);
  if (++batches_ > 60'000) End("it never ends");
  return int32_t(
      UnicomSerializer::SerializeMessageList({reinterpret_cast<char*>(buffer_.data()), buffer_.size()}, answers_));
}

void Player::End(const std::string& reason) {
  if (!reason.empty()) Seen.push_back(reason);
  Add(Game::TerminateRequest{.Reason = "ApplicationQuit"});
}

void Player::Take(const AnyMessage& message) {
  if (message.As<Game::LoadConfig>())
    Add(Game::LoadConfigResponse{
        .IsKa1 = IsKa1, .TouchEnabled = HasScreens, .FileMappings = {{.Filename = "story", .LocalPath = storyFile_}}});
  else if (auto load = message.As<Game::FileLoadAsync>()) {
    if (load->FuncName == "Pictures") HighestPicture = std::max(HighestPicture, load->FNo);
    Pictures[load->FNo] = std::filesystem::path(load->Filename).stem();
    if (load->Filename.find("/games/") == std::string::npos)
      Seen.push_back(std::filesystem::path(load->Filename).stem());
    loadChecks_[load->FNo] = 0;
    Add(Game::FileLoadAsyncResult{});
  } else if (auto check = message.As<Game::FileLoadCheck>())
    Add(Game::FileLoadCheckResult{.Loaded = ++loadChecks_[check->FNo] > PictureDelay});
  else if (message.As<Game::GimAddrLoad>()) Add(Game::GimAddrLoadResult{.Width = 64, .Height = 64});
  else if (message.As<Game::FileLoadEnd>()) Add(Game::FileLoadEndResult{});
  else if (auto unload = message.As<Game::UnloadTexture>()) {
    Pictures.erase(unload->TexNo);
    Add(Game::UnloadTextureResult{});
  } else if (message.As<Game::MemPacAddrGet>()) Add(Game::MemPacAddrGetResult{});
  else if (message.As<Game::LoadModel>()) Add(Game::LoadModelResult{});
  else if (message.As<Game::GmoLoad>()) Add(Game::GmoLoadResult{});
  else if (message.As<Game::GmoUnload>()) Add(Game::GmoUnloadResult{});
  else if (message.As<GameKa2::GetOffscreenColor>()) Add(GameKa2::GetOffscreenColorResult{.Color = MiddleColor});
  else if (message.As<Game::CreateScreenCapture>()) Add(Game::CreateScreenCaptureResult{});
  else if (auto error = message.As<Game::RuntimeError>()) End(error->Reason);
  else if (auto camera = message.As<Game::CameraInfo>()) Views.push_back(camera->CameraList);
  else if (auto save = message.As<Game::WriteSaveData>()) Saved = save->Data.Data;
  else if (auto autoSave = message.As<Game::WriteAutoSaveData>()) AutoSaved.push_back(autoSave->Data.Data);
  else if (message.As<Game::VideoInfo>()) Add(Game::VideoInfo{.No = -1});  // it has ended
  else if (auto audio = message.As<Game::AudioInfo>(); audio && audio->Type == Game::AudioInfo::FileType::Bgm)
    Heard.push_back(fmt::format("music {}", audio->PlayNo));
  else if (audio && audio->PlayNo == 1) GameSounds.push_back({audio->PlayNo2, batches_});
  else if (auto mixer = message.As<Game::AudioMixerInfo>())
    Heard.push_back(fmt::format("{}", fmt::join(mixer->Volume, " ")));
  else if (auto clues = message.As<Game::KotodamaInfoList>())
    for (auto& clue : clues->KotodamaList) Seen.push_back(fmt::format("{} {}", clue.Id, clue.Name));
  else if (auto clue = message.As<Game::KotodamaDetail>()) Seen.push_back(clue->Desc);
  else if (auto people = message.As<Game::ReportInfoList>())
    for (auto& person : people->ReportList) Seen.push_back(fmt::format("{} pages {}", person.Id, person.Page + 1));
  else if (auto log = message.As<Game::BacklogInfoList>())
    Seen.push_back(fmt::format("{} lines", log->BacklogList.size()));
  else if (auto help = message.As<Game::HelpInfo>()) Seen.push_back(help->Message);
  else if (auto menu = message.As<Game::SequenceMenuInfo>()) {
    Rows.clear();
    for (auto& row : menu->Items) Rows.push_back(row.Flag);
  } else if (auto page = message.As<Game::BrowserGoto>()) Add(pageHandler_(page->Url));
  else if (auto picture = message.As<Game::DrawFrame>()) ReadRows(*picture);
  else if (auto frame = message.As<Game::UpdateFrame>()) TakeFrame(*frame);
}

/// Reads what the core has written: a list, a game's text, and the speech. A list's chosen row is the row whose glyphs
/// have a colour that no other row has.
void Player::ReadRows(const Game::DrawFrame& picture) {
  std::map<int, std::set<float>> heightsByColor;
  for (auto& glyph : picture.Fonts)
    if (glyph.CNo == Canvas::Rows) heightsByColor[glyph.Type].insert(glyph.Xy[1]);
  SawButtonHelp |=
      std::any_of(picture.Fonts.begin(), picture.Fonts.end(), [](auto& f) { return f.CNo == Canvas::ButtonHelp; });
  auto readBox = [&](int box) {
    std::u16string text;
    for (auto& glyph : picture.Fonts)
      if (glyph.CNo == box) text += char16_t(glyph.Code);
    return text;
  };
  GameText = readBox(Canvas::Games);
  Speech = readBox(Canvas::Speech);
  Letters = picture.Fonts;
  ChosenRow.clear();
  for (auto& glyph : picture.Fonts)
    if (glyph.CNo == Canvas::Rows && heightsByColor[glyph.Type].size() == 1) ChosenRow += char16_t(glyph.Code);
}

void Player::TakeFrame(const Game::UpdateFrame& frame) {
  IsMenuOpen = frame.ScriptCtr.MenuState > 0;
  auto& script = frame.ScriptData;
  bool isTalking = script.ReActionMode == 1, isOffering = isTalking || frame.ScriptCtr.SelectMode == (IsKa1 ? 4 : 5);
  if (isOffering && !wasOffering_) {
    auto talkedCount = std::count(script.ReActionSelected.begin(), script.ReActionSelected.end(), true);
    Seen.push_back(isTalking ? fmt::format("{} topics, {} talked about", script.ReactionTalkValues.size(), talkedCount)
                             : fmt::format("{} answers", frame.ScriptCtr.Choice.Values.size()));
    std::u16string question(Seen.back().begin(), Seen.back().end());
    for (auto& row : script.ReactionTalkValues) question.append(row.Name.begin(), row.Name.end());
    for (auto& row : frame.ScriptCtr.Choice.Values)
      question.append(row.Name.begin(), row.Name.end()) += row.Selected ? u'+' : u'-';
    if (choices_.empty() && FallbackAnswers.contains(question)) choices_.push_back(FallbackAnswers[question]);
    if (choices_.empty()) return End("");
    int answer = GivenAnswers[question] = choices_.front();
    choices_.pop_front();
    if (IsKa1) Add(Game::UpdateMessageRequest{.Selected = answer});
    else Add(GameKa2::Ka2UpdateSelectRequest{.Select = answer});
  }
  wasOffering_ = isOffering;
  if (!std::exchange(hasStarted_, true)) {
    if (!SendsVolumesFirst) Add(Options);
    Add(Game::SelectMenuRequest{.Mode = Game::SelectMenuRequest::Mode::MenuNum});
  }
  if (int mode = frame.Title.ModeId; mode > 0)
    Add(Game::TitleViewRequest{.BackgroundClicked = mode == 2,
                               .ClickedButton = mode == 4 ? TitleButton : -1,
                               .FisnishTitleAnimation = mode == 1});

  if (!IsKa1) TakeKa2Title(frame);

  Game::UpdateFrameRequest request{.CtrlList = std::vector<bool>(81), .TrialClear = WinsGames && !IsLooking(frame)};
  isPressing_ = !isPressing_;
  int control = int(Game::KaCtrl::CtrlMessNext);
  if (isPressing_ && frame.ScriptCtr.FlashAnimCtr[5] == 1 && !controls_.empty()) {
    control = controls_.front();
    controls_.erase(controls_.begin());
  }
  if (frame.Ka2HsTitle.Mode == decltype(frame.Ka2HsTitle.Mode)::ETitleStateWait)
    control = int(Game::KaCtrl::CtrlMenuEnter);
  if (int chosen = isPressing_ && ChooseControl ? ChooseControl(frame) : -1; chosen >= 0) control = chosen;
  if (HoldsSkip) request.CtrlList[size_t(Game::KaCtrl::CtrlMessSkip)] = true;
  else request.CtrlList[size_t(control)] = isPressing_;
  if (SecondControl >= 0) request.CtrlList[size_t(SecondControl)] = isPressing_;
  if (HeldControl >= 0) request.CtrlList[size_t(HeldControl)] = true;
  request.LstickX = isPressing_ ? Stick : 0;
  request.NeedUpdatePosition = LastTouch.has_value();
  request.Position = LastTouch.value_or(Game::KasVector2());
  if (OnFrame) OnFrame(frame);
  Add(request);
}

/// Whether the player looks around in a room; a locked room doesn't count, since it needs a number.
bool Player::IsLooking(const Game::UpdateFrame& frame) const {
  return (IsKa1 ? frame.ScriptData.SpfFlg : frame.Ka2ScriptData.SpfFlg)[0] && int(frame.Ka2Escape.Mode) == 0;
}

/// Takes Ka2TitleRow at title 2, and answers yes if a new story would replace what was saved.
void Player::TakeKa2Title(const Game::UpdateFrame& frame) {
  constexpr int yes = 1;
  if (frame.Ka2HsTitle.Mode == decltype(frame.Ka2HsTitle.Mode)::ETitleStateSelect)
    Add(GameKa2::Ka2UpdateTitleRequest{.Select = Ka2TitleRow});
  if (frame.Ka2CheckWindow.Mode == decltype(frame.Ka2CheckWindow.Mode)::ECheckWindowStateMain)
    Add(GameKa2::Ka2UpdateCheckWindowRequest{.Select = yes});
  if (frame.Ka2SaveDialog.DownloadRequired) Add(GameKa2::Ka2UpdateSaveDialogRequest{.DownloadComplated = true});
}

}  // namespace Kas::Standin
