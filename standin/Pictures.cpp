#include "standin/Pictures.h"

#include <algorithm>

#include "protocol/game/Files.h"
#include "protocol/game/Textures.h"

namespace Kas::Standin {

/// The front end knows loaded files by their address. There is no memory behind ours: any unique number will do.
static int64_t GetAddress(int number) { return 0x10000 + int64_t(number) * 0x10000; }

const Pictures::Picture& Pictures::Get(const std::string& name) {
  auto [found, isNew] = pictures_.try_emplace(name);
  auto& picture = found->second;
  picture.FramesLeft = name.starts_with("games/") ? 600 : 1;
  if (!isNew) return picture;
  picture.Number = FindFreeNumber();
  auto path = name.starts_with('/') ? name.substr(1) : folder_ + name;
  frontEnd_.Ask<Game::FileLoadAsyncResult>(Game::FileLoadAsync{.FuncName = "Pictures",
                                                               .Filename = "archive:" + path + ".png",
                                                               .FNo = picture.Number,
                                                               .Address = GetAddress(picture.Number)});
  return picture;
}

bool Pictures::AreReady() const {
  return std::all_of(pictures_.begin(), pictures_.end(), [](auto& item) { return item.second.IsReady; });
}

int Pictures::FindFreeNumber() const {
  int number = 1;
  auto isTaken = [&](auto& item) { return item.second.Number == number; };
  while (std::any_of(pictures_.begin(), pictures_.end(), isTaken)) ++number;
  return number;
}

void Pictures::Update() {
  for (auto it = pictures_.begin(); it != pictures_.end();) {
    auto& picture = it->second;
    if (!picture.IsReady &&
        frontEnd_.Ask<Game::FileLoadCheckResult>(Game::FileLoadCheck{.FNo = picture.Number}).Loaded) {
      auto size = frontEnd_.Ask<Game::GimAddrLoadResult>(
          Game::GimAddrLoad{.Address = GetAddress(picture.Number), .TexNo = picture.Number});
      picture.Width = size.Width;
      picture.Height = size.Height;
      picture.IsReady = true;
      if (size.Error && OnMissing && !it->first.starts_with('/')) OnMissing(it->first);
    }
    if (picture.FramesLeft > 0 || !picture.IsReady) {
      --picture.FramesLeft;
      ++it;
      continue;
    }
    frontEnd_.Ask<Game::UnloadTextureResult>(Game::UnloadTexture{.TexNo = picture.Number});
    frontEnd_.Ask<Game::FileLoadEndResult>(Game::FileLoadEnd{.FNo = picture.Number});
    it = pictures_.erase(it);
  }
}

}  // namespace Kas::Standin
