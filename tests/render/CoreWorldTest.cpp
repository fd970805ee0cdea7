#include "content/PkgResourceManager.h"
#include "core/GameSetting.h"
#include "protocol/Handlers.h"
#include "protocol/game/Files.h"
#include "render/AnimationOneshotPlay.h"
#include "render/BillboardManager.h"
#include "render/ModelManager.h"
#include "render/PolyManager.h"
#include "render/SimpleBillboard.h"
#include "render/StandGlitchManager.h"
#include "tests/render/CorePicture.h"

namespace Kas {

/// The core's world of models, billboards and polygons, seen from 50 of its units in front of its origin.
class CoreWorldTest : public CorePictureTest {
 protected:
  static constexpr uint32_t Red = 0xFF0000FF, Green = 0xFF00FF00, Blue = 0xFFFF0000, Black = 0xFF000000;

  /// The length of 20 of the core's units in the picture.
  const float twentyUnits_ = 270 * 20 / (50 * std::tan(0.5f));

  CoreWorldTest() {
    CameraManager::Instance->UpdateCamera(
        {.Mode = Game::CameraInfo::Mode::CameraModePos, .CameraList = {1, 0, 0, -50, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0}});
  }

  template <class Reply, class Request>
  static Reply Ask(const Request& request) {
    auto& handler = *Handlers::Find(Request::GetMessageType());
    try {
      return *handler.Process(AnyMessage::Copy(request)).template As<Reply>();
    } catch (const std::exception&) {
      return *handler.FailureReply.template As<Reply>();
    }
  }

  /// Loads a pack with one model, two clips that move it, and something that isn't a model.
  void LoadPack(const std::string& model) {
    AddBundle("ka1/models/pack",
              {{"pack.pak", model + " extra\nnote\n"},
               {model + ".template", "<object name='" + model +
                                         "'><Transform/><ClipAnimation Clips='own'/>"
                                         "<object name='Hidden' active='false'><Transform/><MeshRenderer/></object>"
                                         "<object name='Part'><Transform/><MeshRenderer/></object></object>"},
               {"own.clip", "<clip length='2.5' loop='true'><track of='Transform.Position' keys='0: 0 0 0'/></clip>"},
               {"extra.clip", "<clip length='0.99'><track of='Transform.Position' keys='0: 0.2 0 0'/></clip>"},
               {"note.txt", "no model"}});
    StartFiles();
  }

  /// Requests the core's pack and its first two elements, as the core does.
  void StartFiles() {
    Mount();
    Scene::GetRoot().AddChild("Files").Add<PkgResourceManager>();
    Ask<Game::FileLoadAsyncResult>(
        Game::FileLoadAsync{.Filename = "archive:ka1/models/pack.pak", .FNo = 1, .Address = 100});
    StepUntil([] { return Ask<Game::FileLoadCheckResult>(Game::FileLoadCheck{.FNo = 1}).Loaded; });
    for (int i : {0, 1})
      Ask<Game::MemPacAddrGetResult>(Game::MemPacAddrGet{.ParentAddress = 100, .Address = 101 + i, .PackIndex = i});
  }

  /// Gives a loaded model the shape of a square, 10 of the core's units wide.
  GmoInfo& AddModel(int number) {
    EXPECT_FALSE((Ask<Game::GmoLoadResult>(Game::GmoLoad{.No = number, .FileNo = 1}).Error));
    auto& model = *ModelManager::Instance->FindModel(number, true);
    auto& renderer = *model.AllModels.at(0);
    renderer.Mesh = std::make_shared<Mesh>();
    renderer.Mesh->Positions = {{-0.05f, -0.05f, 0}, {-0.05f, 0.05f, 0}, {0.05f, 0.05f, 0}, {0.05f, -0.05f, 0}};
    renderer.Mesh->Indexes = {0, 1, 2, 0, 2, 3};
    renderer.Materials = {std::make_shared<Material>(model.Model, Asset<Shader>::Get("Model"))};
    return model;
  }

  static Game::DrawFrame::GmoInfo MakeModelEntry(int number, float x, Game::KasColor color) {
    Game::DrawFrame::GmoInfo entry;
    entry.GmoNo = number;
    entry.Disp = true;
    entry.Col = color;
    entry.Pos = {.X = x};
    entry.Scale = {.X = 1, .Y = 1, .Z = 1};
    return entry;
  }

  void DrawWorld() {
    ModelManager::Instance->DrawModel(frame_);
    BillboardManager::Instance->DrawBillboard(frame_);
    PolyManager::Instance->DrawPoly(frame_);
    Draw();
  }
};

TEST_F(CoreWorldTest, ModelsAreLoadedDrawnAndAnimated) {
  Set(ModelManager::GetTimeMode, Hook<int()>([] { return 1; }));
  LoadPack("bg_140_p12a0t3");  // a background whose shaders for day and night take the core's colour
  Ask<Game::LoadModelResult>(Game::LoadModel{.Address = 101, .ModelNo = 1});
  AddModel(5).AllModels[0]->Materials[0]->Shader = ModelManager::Instance->UnlitColorShader;
  frame_.Gmos = {MakeModelEntry(5, 0, {.R = 255, .A = 255})};
  DrawWorld();
  EXPECT_EQ(GetColor(480, 272), Red);
  EXPECT_EQ(GetColor(80, 272), Black);

  // The second clip puts the model farther to the right, and takes over within half a second.
  EXPECT_EQ(Ask<Game::GmoAnimeEndGetResult>(Game::GmoAnimeEndGet{.ModelNo = 5, .SrcNo = 0}).Frame, 75);
  EXPECT_EQ(Ask<Game::GmoAnimeEndGetResult>(Game::GmoAnimeEndGet{.ModelNo = 5, .SrcNo = 1}).Frame, 29);
  EXPECT_EQ(Ask<Game::GmoAnimeEndGetResult>(Game::GmoAnimeEndGet{.ModelNo = 5, .SrcNo = 2}).Frame, 0);
  auto copy = ModelManager::Instance->FindModel(5, true)->GetObject().GetInChildren<ClipAnimation>();
  auto getX = [&] { return copy->GetObject().Get<Transform>()->Position.X; };
  ModelManager::Instance->DrawModel({});
  ModelManager::Instance->GmoAnimStartDelay({.ModelNo = 5, .SrcNo = 1, .Delay = 0.5f});
  ModelManager::Instance->DrawModel(frame_);
  EXPECT_TRUE(copy->IsPlaying("extra")) << "the clip plays from the first picture on";
  Scene::Step(0.25);
  EXPECT_NEAR(getX(), 0.1f, 0.01f);
  Scene::Step(0.3);
  EXPECT_EQ(getX(), 0.2f);

  frame_.Gmos[0].Disp = false;
  DrawWorld();
  EXPECT_EQ(GetColor(480, 272), Black);
  EXPECT_FALSE(Ask<Game::GmoUnloadResult>(Game::GmoUnload{.No = 5}).Error);
  EXPECT_TRUE(Ask<Game::GmoUnloadResult>(Game::GmoUnload{.No = 5}).Error);
}

TEST_F(CoreWorldTest, WritingOnBackgroundsIsInThePlayersLanguage) {
  Set(GameSetting::Lang, Master::LangType::En);
  auto makePicture = [](uint8_t brightness) {
    Pixels pixels(4, 4);
    for (size_t i = 0; i < pixels.Bytes.size(); ++i)
      pixels.Bytes[i] = i % 4 == 3 ? 1 : brightness;  // hardly to be seen
    return pixels.EncodePng();
  };
  AddBundle(
      "ka1/models/pack",
      {{"pack.pak", "bg_086p00a0\nbg_00Xp00a0\n"},
       {"bg_086p00a0.template", "<object name='bg_086p00a0'><Transform/><MeshRenderer Materials='board'/></object>"},
       {"bg_00Xp00a0.template", "<object name='bg_00Xp00a0'><Transform/><MeshRenderer Materials='board'/></object>"},
       {"board.material", "<material Texture='sign'/>"},
       {"sign.png", makePicture(100)}});
  AddBundle("ka1/data/us/bgtexture/bg_086", {{"sign.png", makePicture(200)}});
  StartFiles();
  auto translated = ResourceCache::GetBundle("ka1/data/us/bgtexture/bg_086");
  ResourceReference reference(translated);
  StepUntil([&] { return translated->IsLoaded; });
  for (int i : {0, 1}) {
    Ask<Game::LoadModelResult>(Game::LoadModel{.Address = 101 + i, .ModelNo = i});
    Ask<Game::GmoLoadResult>(Game::GmoLoad{.No = i, .FileNo = i});
    auto& material = *ModelManager::Instance->FindModel(i, true)->AllModels.at(0)->Materials.at(0);
    EXPECT_EQ(material.Find<Texture>("_MainTex")->ReadColor(1, 1) & 255, i == 0 ? 200u : 100u) << material.Name;
  }
}

TEST_F(CoreWorldTest, EachRequestGetsAReplyEvenIfItFails) {
  LoadPack("chair");
  for (int64_t address : {102, 999}) Ask<Game::LoadModelResult>(Game::LoadModel{.Address = address, .ModelNo = 1});
  EXPECT_TRUE(Ask<Game::GmoLoadResult>(Game::GmoLoad{.No = 1, .FileNo = 1}).Error);
  EXPECT_EQ(Ask<Game::GmoAnimeEndGetResult>(Game::GmoAnimeEndGet{.ModelNo = 1}).Frame, 0);
  EXPECT_EQ(Ask<GameKa2::GetOffscreenColorResult>(GameKa2::GetOffscreenColor{.X = -9, .Y = 9999}).Color, int(Black));
  EXPECT_EQ(Log::Lines.size(), 3u);
  Log::Lines.clear();
}

TEST_F(CoreWorldTest, ATouchFindsTheModelWithItsHitColor) {
  LoadPack("chair");
  Ask<Game::LoadModelResult>(Game::LoadModel{.Address = 101, .ModelNo = 1});
  AddModel(1);
  AddModel(2);
  // A visible blue model, another model in its place that only has a hit colour, and a billboard.
  frame_.Gmos = {MakeModelEntry(1, 0, {.B = 255, .A = 255}),
                 MakeModelEntry(2, 0, {.R = 255, .G = 255, .B = 255, .A = 255})};
  frame_.Gmos[1].OffscrType = 3;
  frame_.Gmos[1].OffColor = {.R = 255, .G = 32, .B = 64, .A = 255};
  Game::DrawFrame::BillboardInfo board;
  board.Pos = {.X = -20};
  board.Zoomx = board.Zoomy = 10;
  board.Cx = board.Cy = 5;
  board.TexFileNo = -1;
  board.Offscr = 1;
  board.Col = {.R = 32, .G = 255, .B = 48, .A = 255};
  frame_.Billboards = {board};
  DrawWorld();
  EXPECT_EQ(GetColor(480, 272), Blue);
  auto& cameras = *CameraManager::Instance;
  auto hit = cameras.HitCheck(0.5f, 0.5f);
  EXPECT_EQ(std::tuple(hit.Type, hit.Number), std::tuple(1, 11));
  hit = cameras.HitCheck(0.5f + twentyUnits_ / 960, 0.5f);  // from here, the core's x runs to the left
  EXPECT_EQ(std::tuple(hit.Type, hit.Number), std::tuple(2, 12));
  EXPECT_FALSE(cameras.HitCheck(0.5f, 0.1f));
  EXPECT_EQ(GetColor(480 + twentyUnits_, 272), Black);
  EXPECT_EQ(Ask<GameKa2::GetOffscreenColorResult>(GameKa2::GetOffscreenColor{.X = 60, .Y = 34}).Color, int(0xFF4020FF));
  // Some way above the model, only the search in a long cross finds it.
  EXPECT_EQ(cameras.GetHitColor(0.5f, 0.8f, 0), int(Black));
  EXPECT_EQ(cameras.GetHitColor(0.5f, 0.8f, 1), int(0xFF4020FF));
}

TEST_F(CoreWorldTest, BadEntriesDontHideOtherBillboardsAndPolygons) {
  constexpr int size = 64;
  Pixels halves(size, size);
  for (int i = 0; i < size * size; ++i) {
    halves.Bytes[size_t(i * 4 + (i % size < size / 2 ? 0 : 1))] = 255;
    halves.Bytes[size_t(i * 4 + 3)] = 255;
  }
  SetTexture(7, {"halves", halves});
  Game::DrawFrame::BillboardInfo board;
  board.IsSprite = board.RotFlag = true;
  board.TexFileNo = 7;
  board.W = board.H = size;
  board.Zoomx = board.Zoomy = 10;
  board.Cx = board.Cy = 5;
  board.Col = {.R = 255, .G = 255, .B = 255, .A = 255};
  auto mirrored = board, bad = board, plain = board;
  mirrored.No = 1;
  mirrored.Pos = {.X = 20};
  mirrored.Attr = 0x20;
  bad.Is_3dSprite = true;  // without vertices
  plain.TexFileNo = -1;    // neither a texture nor a hit colour
  frame_.Billboards = {bad, plain, board, mirrored};

  auto append = [](std::string& to, auto... values) {
    (to.append(reinterpret_cast<const char*>(&values), sizeof values), ...);
  };
  Game::DrawFrame::PolyInfo poly;
  poly.Type = Game::DrawFrame::PolyType::Vec;
  poly.Color = {.R = 255, .G = 255, .B = 255, .A = 255};
  poly.Pos = {.X = -20};
  for (auto [x, y] : {std::pair(-50.f, -50.f), {0.f, 50.f}, {50.f, -50.f}}) append(poly.VtxPoly.Vb, x, y, 0.f, Blue);
  append(poly.VtxPoly.Ib, uint16_t(0), uint16_t(1), uint16_t(2));
  poly.VtxPoly.IbNum = poly.VtxPoly.VbNum = 3;
  auto line = poly, beyond = poly, tooLong = poly, nowhere = poly;
  line.No = 1, line.Type = Game::DrawFrame::PolyType::Line;
  beyond.No = 2, beyond.VtxPoly.VbNum = 2;
  tooLong.No = 3, tooLong.VtxPoly.IbNum = 1'000'000;
  nowhere.No = 4, nowhere.Pos.X = NAN;
  frame_.PolyInfos = {line, beyond, tooLong, nowhere, poly};
  frame_.Gmos = {MakeModelEntry(77, 0, {})};
  DrawWorld();
  DrawWorld();
  EXPECT_EQ(GetColor(460, 272), Red);
  EXPECT_EQ(GetColor(500, 272), Green);
  EXPECT_EQ(GetColor(480 - twentyUnits_ - 20, 272), Green);
  EXPECT_EQ(GetColor(480 + twentyUnits_, 272), Blue);
  EXPECT_EQ(Log::Lines.size(), 6u) << "each fault is logged once";
  Log::Lines.clear();
  frame_ = {};
  DrawWorld();
  EXPECT_EQ(GetColor(460, 272), Black) << "an empty frame removes everything";
}

TEST_F(CoreWorldTest, ACharactersPictureGlitchesUntilItIsReset) {
  LoadPack("stand_08_00");
  Ask<Game::LoadModelResult>(Game::LoadModel{.Address = 101, .ModelNo = 1});
  auto& model = AddModel(1);
  auto& renderer = *model.AllModels[0];
  renderer.Mesh->Uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
  renderer.Materials[0]->SetTexture(LoadPicture("nao"));
  auto getShader = [&] { return model.AllModels[0]->Materials[0]->Shader->GetName(); };
  auto& glitch = *StandGlitchManager::Instance;
  Handlers::Find(GameKa2::Ka2CharaModelInfo::GetMessageType())
      ->Process(AnyMessage::Copy(GameKa2::Ka2CharaModelInfo{.BugFlag = std::vector<bool>(9, true)}));
  frame_.Gmos = {MakeModelEntry(1, 0, {.R = 255, .G = 255, .B = 255, .A = 255})};
  frame_.Gmos[0].Scale = {.X = 2, .Y = 4, .Z = 1};
  frame_.Gmos[0].OffscrType = 1;
  DrawWorld();
  EXPECT_EQ(getShader(), "Model");
  frame_.Gmos[0].OffscrType = 0;
  DrawWorld();
  EXPECT_EQ(getShader(), "Kas/Glitch");
  SavePicture(".Glitch");
  EXPECT_FALSE(glitch.IsTarget("stand_08_00"));
  EXPECT_TRUE(glitch.IsTarget("stand_07_00"));
  EXPECT_FALSE(glitch.IsTarget("stand_99_00"));
  EXPECT_FALSE(glitch.IsTarget("stand_"));
  glitch.StartTarget(8);
  DrawWorld();
  ModelManager::Instance->ResetGlitchShader();
  EXPECT_EQ(getShader(), "Model");
  ModelManager::Instance->Clear();
  EXPECT_FALSE(glitch.IsTarget("stand_07_00")) << "the next core's pictures don't glitch";
}

TEST_F(CoreWorldTest, AModelMayPlayBackwardsBeforeItIsHidden) {
  LoadPack("chair");
  Ask<Game::LoadModelResult>(Game::LoadModel{.Address = 101, .ModelNo = 1});
  auto& leaving = AddModel(1).GetObject();
  AddModel(2);
  auto animation = leaving.GetInChildren<ClipAnimation>();
  animation->Clips = {leaving.GetInChildren<AnimationClipHolder>()->Clips[1]};  // it lasts a second
  auto& play = animation->GetObject().Add<AnimationOneshotPlay>();
  play.IsReverse = play.ShowFlag = true;
  frame_.Gmos = {MakeModelEntry(1, 0, {}), MakeModelEntry(2, 0, {})};
  DrawWorld();
  Scene::Step(1.1);
  frame_.Gmos.erase(frame_.Gmos.begin());
  DrawWorld();
  Scene::Step(0.5);
  DrawWorld();
  EXPECT_TRUE(leaving.IsActive());
  Scene::Step(0.6);
  Scene::Step();
  Scene::Step();
  EXPECT_FALSE(leaving.IsActive());

  frame_.Gmos.push_back(MakeModelEntry(1, 0, {}));
  DrawWorld();
  EXPECT_TRUE(leaving.IsActive());
  frame_.Gmos.clear();  // with nothing in the picture, it goes at once
  DrawWorld();
  EXPECT_FALSE(leaving.IsActive());
}

TEST_F(CoreWorldTest, ASimpleBillboardFacesBothHalvesOfASplitScreen) {
  auto& object = Scene::GetRoot().AddChild("Sign");
  object.Add<Transform>();
  object.Add<SimpleBillboard>();
  auto& renderer = object.Add<MeshRenderer>();
  renderer.Mesh = std::make_shared<Mesh>();
  renderer.Mesh->Positions = {{-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0}};
  renderer.Mesh->Indexes = {0, 1, 2, 0, 2, 3};
  renderer.Materials = {std::make_shared<Material>("Sign", Asset<Shader>::Get("Model"))};
  CameraManager::Instance->UpdateCamera({.Mode = Game::CameraInfo::Mode::CameraModePos,
                                         .CameraList = {1, 50, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0},
                                         .Index = 1});
  Scene::Step(0.3);
  frame_.CameraDisplaySplit = true;
  frame_.CameraGameScissorLinePosX = 480;
  Draw();
  for (float x : {200.f, 280.f, 680.f, 760.f}) EXPECT_EQ(GetColor(x, 272), 0xFFFFFFFF) << x;
  EXPECT_EQ(object.Get<Transform>()->Rotation, Quaternion());
}

}  // namespace Kas
