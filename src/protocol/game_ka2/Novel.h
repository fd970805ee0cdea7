#pragma once

#include "protocol/Message.h"
#include "protocol/game_ka2/Galleries.h"

namespace Kas::GameKa2 {

struct Ka2Novel : Message<Ka2Novel> {
  WIRE(1, int32_t, Mode);
  WIRE(2, bool, CanOpenLog);
  WIRE(3, bool, IsFirstPage);
  WIRE(4, bool, CanInput);
  WIRE(5, int32_t, CurrentPage);
};

struct Ka2NovelTitle : Message<Ka2NovelTitle> {
  enum class Mode {
    ENovelTitleStateInit,
    ENovelTitleStateFrameInInit,
    ENovelTitleStateFrameIn,
    ENovelTitleStateSelectAnimationInWait,
    ENovelTitleStateSelect,
    ENovelTitleStateCharacterCheckIn,
    ENovelTitleStateCharacterCheck,
    ENovelTitleStateFrameOut,
    ENovelTitleStateSaveWindow,
    ENovelTitleStateMax
  };
  WIRE(1, enum Mode, Mode);
};

struct Ka2UpdateNovelTitleRequest : Message<Ka2UpdateNovelTitleRequest> {
  WIRE(1, int32_t, Select);
};

struct Ka2NovelMenu : Message<Ka2NovelMenu> {
  enum class Mode {
    ENovelMenuStateInit,
    ENovelMenuStateLoading,
    ENovelMenuStateFrameIn,
    ENovelMenuStateFrameInWait,
    ENovelMenuStateMain,
    ENovelMenuStateMainToShiori,
    ENovelMenuStateShiori,
    ENovelMenuStateShioriToMain,
    ENovelMenuStateMainToLoadWindow,
    ENovelMenuStateLoadWindow,
    ENovelMenuStateMainToEndWindow,
    ENovelMenuStateEndWindow,
    ENovelMenuStateMainToChara,
    ENovelMenuStateChara,
    ENovelMenuStateFrameOut,
    ENovelMenuStateEnd,
    ENovelMenuStateMax
  };
  WIRE(1, enum Mode, Mode);
};

struct Ka2UpdateNovelMenuRequest : Message<Ka2UpdateNovelMenuRequest> {
  WIRE(1, int32_t, Select);
};

struct Ka2NovelChara : Message<Ka2NovelChara> {
  enum class Mode {
    ENovelCharaStateInit,
    ENovelCharaStateLoading,
    ENovelCharaStateFrameIn,
    ENovelCharaStateFrameInWait,
    ENovelCharaStateMain,
    ENovelCharaStateFrameOut,
    ENovelCharaStateEnd,
    ENovelCharaStateMax
  };
  WIRE(1, enum Mode, Mode);
  WIRE(2, std::vector<Ka2GalleryItem>, Items);
};

struct Ka2UpdateNovelCharaRequest : Message<Ka2UpdateNovelCharaRequest> {
  WIRE(1, int32_t, Select);
};

}  // namespace Kas::GameKa2
