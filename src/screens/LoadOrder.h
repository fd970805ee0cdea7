#pragma once

#include <span>
#include <string>
#include <string_view>

namespace Kas {

/// The screens of each title, as paths of their templates. The last part of a path is also the name of the screen's
/// class. Later screens are in front of earlier ones, and their settings for the buttons around the screens win.
struct LoadOrder {
  static constexpr const char* Ka1[] = {
      "story/MessageView",
      "story/TansakuView",
      "trial/MtbView",
      "trial/Ka1BulletView",
      "trial/OperateAnagramView",
      "trial/CriminalView",
      "menus/TitleView",
      "trial/ClimaxInferView",
      "pocketbook/PocketbookView",
      "trial/GironView",
      "trial/ResultView",
      "trial/BriefingView",
      "story/HelpView",
      "menus/SequenceView",
      "galleries/CharacterGalleryView",
      "galleries/ShinmitsuEventGalleryView",
      "galleries/SuperArtGalleryView",
      "story/LotterboxView",
      "survival/SurvivalMainView",
      "survival/SurvivalTitleView",
      "survival/SurvivalActionSelectView",
      "survival/SurvivalActionSettingView",
      "survival/SurvivalItemCreateView",
      "survival/SurvivalItemListView",
      "story/MoviePlayerView",
      "story/ReActionTalkView",
      "story/SelectView",
      "survival/SurvivalCollectView",
      "survival/SurvivalCharacterSelectView",
      "survival/SurvivalCompatibilityView",
      "survival/SurvivalSpotSelectView",
      "story/MapCurtainView",
      "menus/Ka1SelectLanguageView",
      "menus/Ka1ChapterSelectMainDialogView",
      "menus/Ka1SystemDialogView",
  };
  static constexpr const char* Ka2[] = {
      "story/Ka2MainView",
      "trial/Ka2BulletView",
      "trial/Ka2GironView",
      "trial/Ka2HanronView",
      "story/Ka2MessageView",
      "menus/Ka2TitleView",
      "menus/Ka2MainMenuView",
      "trial/Ka2Anagram2View",
      "trial/Ka2BriefingView",
      "story/Ka2TansakuView",
      "trial/Ka2QuenfoldView",
      "story/Ka2WorldMapView",
      "story/Ka2EscapeView",
      "story/Ka2SelectView",
      "trial/Ka2LaneDiveView",
      "trial/Ka2ClimaxInferView",
      "galleries/Ka2CharacterGalleryView",
      "galleries/Ka2UltimateGalleryView",
      "galleries/Ka2FriendshipGalleryView",
      "galleries/Ka2EventGalleryView",
      "galleries/Ka2MovieGalleryView",
      "galleries/Ka2SoundGalleryView",
      "galleries/Ka2ArtworkGalleryView",
      "survival/Ka2SurvivalTitleView",
      "survival/Ka2SurvivalActionSelectView",
      "survival/Ka2SurvivalActionSettingView",
      "survival/Ka2SurvivalItemCreateView",
      "survival/Ka2SurvivalCollectView",
      "survival/Ka2SurvivalItemListView",
      "survival/Ka2SurvivalSpotSelectView",
      "survival/Ka2SurvivalCompatibilityView",
      "story/Ka2VendingMachineView",
      "trial/Ka2CriminalSelectView",
      "menus/Ka2SelectLanguageView",
      "trial/Ka2PtaView",
      "trial/Ka2SpotSelectView",
      "trial/Ka2PomeliGameView",
      "story/Ka2MoviePlayerView",
      "trial/Ka2ResultView",
      "story/Ka2LotterboxView",
      "novel/Ka2NovelTitleView",
      "novel/Ka2NovelView",
      "novel/Ka2NovelMenuView",
      "novel/Ka2NovelCharaView",
      "story/Ka2HsBgmodelView",
      "pocketbook/Ka2PocketbookView",
      "pocketbook/Ka2PbOptionView",
      "menus/Ka2SaveDialogView",
      "story/Ka2DiffWindowView",
      "story/Ka2HelpView",
      "story/Ka2CheckWindowView",
  };

  static std::span<const char* const> Get(bool isKa1) { return isKa1 ? std::span<const char* const>(Ka1) : Ka2; }
  static std::string GetName(std::string_view path) { return std::string(path.substr(path.rfind('/') + 1)); }
};

}  // namespace Kas
