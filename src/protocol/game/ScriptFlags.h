#pragma once

/// Positions in the lists and words of HsScriptData and Ka2HsScriptData.
namespace Kas::Game {

// Flags of SpfFlg: flag n is a bit of word n / 32
inline constexpr int SCDATA_SPF_MESS_DRAW = 1, SCDATA_SPF_SAIBAN_SET = 7, SCDATA_SPF_SEARCH = 16,
                     SCDATA_SPF_CLIMAX = 34, SCDATA_SPF_KOTODAMA_SELECT = 35, SCDATA_SPF_LOTTERBOX_START = 41,
                     SCDATA_SPF_ESCAPE_MODE = 76;

// Bits of Status, by number
inline constexpr int SCDATA_STATUS_FONTSET = 0, SCDATA_STATUS_BUTTONWAIT = 1, SCDATA_STATUS_LOGSET = 2,
                     SCDATA_STATUS_MAINSUB = 3, SCDATA_STATUS_WINDOW_OFF = 4, SCDATA_STATUS_FADEFLG = 5,
                     SCDATA_STATUS_MESSAGE_AUTO = 6, SCDATA_STATUS_CONTINUE = 7, SCDATA_STATUS_RETURN_MAINMENU = 9;

// Words of WakData
inline constexpr int SCDATA_WAK_TIME = 0, SCDATA_WAK_SEARCH_NO = 8, SCDATA_WAK_GRUMBO_MEDAL = 16, SCDATA_WAK_20 = 20,
                     SCDATA_WAK_PLAYER = 24;

// Words of FlgData
inline constexpr int SCDATA_FLG_POCKET_BOOK = 0, SCDATA_FLG_MAP_FLOOR = 1;

// Masks of the handbook's word
inline constexpr int SCDATA_FLG_PB_CONTROL = 1 << 2, SCDATA_FLG_PB_OPEN = 1 << 4, SCDATA_FLG_PB_MAP = 1 << 5,
                     SCDATA_FLG_PB_KOTODAMA = 1 << 6, SCDATA_FLG_PB_SAVE = 1 << 7, SCDATA_FLG_BIT08 = 1 << 8,
                     SCDATA_FLG_KOTODAMA_MEMORY = 1 << 10, SCDATA_FLG_SILENCE_FLG = 1 << 11,
                     SCDATA_FLG_CROSS_BUTTON = 1 << 12, SCDATA_FLG_RETRY = 1 << 13, SCDATA_FLG_GRUMBO = 1 << 19,
                     SCDATA_FLG_SRV_HOLIDAY = 1 << 20, SCDATA_FLG_SRV_MATCHING = 1 << 21, SCDATA_FLG_CHP04_0 = 1 << 25,
                     SCDATA_FLG_CHP04_1 = 1 << 26, SCDATA_FLG_CHP04_2 = 1 << 27, SCDATA_FLG_SV_SUCCESS_ITM = 1 << 30,
                     SCDATA_FLG_SV_CHECK_DOWN = int(1u << 31);

}  // namespace Kas::Game
