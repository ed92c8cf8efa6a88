#pragma once

namespace enums {

// The experiments that the client knows: first the name of each, for ExperimentModel::variant(), then its tags, for has().
struct ActiveExperiments {
    static constexpr const char *AMBER_REEF = "amber_reef", *AMBER_REEF_ON = "exp.amber_reef.on"; // shows machine 4000
    static constexpr const char* PAYMENTS_TESTER = "payments_tester";
    static constexpr const char* BUSTOUT_HARSH = "bustout_harsh";
    static constexpr const char* CLICKWALL = "clickwall";
    static constexpr const char* UPSELL_BUSTOUT = "upsell_bustout";
    static constexpr const char *MFS_SELECT_ALL = "mfs_select_all", *MFS_SELECT_ALL_V1 = "exp.mfs_select_all.v1";
    static constexpr const char* LIMIT_LIVE_PLAYERS_BY_FRIENDS = "limit_live_players_by_friends";
    static constexpr const char* LIVE_PLAYERS_IN_FRIENDLIST = "live_players_in_friendlist";
    static constexpr const char* SHOW_POPUP_XPROMO = "show_popup_xpromo";
    static constexpr const char* SHOW_HINT_ON_ACTION_ICON = "show_hint_on_action_icon";
    static constexpr const char* STARTING_ZOL_TS = "starting_zol_ts";
    static constexpr const char* ANNOUNCER_SOUNDS = "announcer_sounds";
    static constexpr const char* STARTING_CHIPS = "starting_chips";
    static constexpr const char* NGAGE = "ngage";
    static constexpr const char* SOCIAL_SLOTS = "social_slots";
    static constexpr const char* TOURNAMENT_SLOTS = "tournament_slots";
    static constexpr const char* SEASONALDISCOUNTTHEMES = "seasonalDiscountThemes";
    static constexpr const char* QUESTREWARDNERFTEST = "questRewardNerfTest";
    static constexpr const char *APPLOVIN_SHOW_ADS = "applovin_show_ads", *APPLOVIN_SHOW_ADS_V1 = "exp.applovin_show_ads.v1";
    static constexpr const char* NEW_PLAYER_INITIAL_LOBBY = "new_player_initial_lobby";
    static constexpr const char* ALLOW_NEW_CHIPS_SCALES = "allow_new_chips_scales";
    static constexpr const char* END_FTUE_CHIP_BALANCE = "end_ftue_chip_balance";
    static constexpr const char* PACKAGE_BONUS_LEVEL = "package_bonus_level";
    static constexpr const char* TARGET_PRODUCT_RANGE = "target_product_range";
    static constexpr const char* TOURNAMENT_BUY_IN_DEFAULT = "tournament_buy_in_default";
    static constexpr const char* APPENTRY_INVITE_MFS = "appentry_invite_mfs";
    static constexpr const char *UNLOCK_THEME_PRICE
        = "unlock_theme_price",
        *UNLOCK_THEME_PRICE_DISABLE = "exp.unlock_theme_price.disable", *UNLOCK_THEME_PRICE_LOW = "exp.unlock_theme_price.low",
        *UNLOCK_THEME_PRICE_MEDIUM = "exp.unlock_theme_price.medium", *UNLOCK_THEME_PRICE_HIGH = "exp.unlock_theme_price.high";
    static constexpr const char *KENO = "keno", *KENO_ON = "exp.keno.on";
    static constexpr const char* NEW_USER_SIMPLE_LOBBY = "new_user_simple_lobby";
    static constexpr const char *SHOW_FACEBOOK_SPECIAL_SALE = "show_facebook_special_sale",
                                *SHOW_FACEBOOK_SPECIAL_SALE_ON = "exp.show_facebook_special_sale.on";
    static constexpr const char *SHOW_VERBOSE_CLIENT_LOGGING = "show_verbose_client_logging",
                                *SHOW_VERBOSE_CLIENT_LOGGING_ON = "exp.show_verbose_client_logging.on";
    static constexpr const char *SHOW_HOME_PAGE_INLINE = "show_home_page_inline",
                                *SHOW_HOME_PAGE_INLINE_ON = "exp.show_home_page_inline.on";
    static constexpr const char *ALLOW_MOBILE_ENV_CHANGE = "allow_mobile_env_change",
                                *ALLOW_MOBILE_ENV_CHANGE_ON = "exp.allow_mobile_env_change.on";
    static constexpr const char *HOLIDAY_BONUS_AMOUNT_BUYER = "holiday_bonus_amount_buyer",
                                *HOLIDAY_BONUS_AMOUNT_BUYER_P25 = "exp.holiday_bonus_amount_buyer.p25",
                                *HOLIDAY_BONUS_AMOUNT_BUYER_P50 = "exp.holiday_bonus_amount_buyer.p50",
                                *HOLIDAY_BONUS_AMOUNT_BUYER_P75 = "exp.holiday_bonus_amount_buyer.p75";
    static constexpr const char *HOLIDAY_BONUS_AMOUNT_NONBUYER = "holiday_bonus_amount_nonbuyer",
                                *HOLIDAY_BONUS_AMOUNT_NONBUYER_P25 = "exp.holiday_bonus_amount_nonbuyer.p25",
                                *HOLIDAY_BONUS_AMOUNT_NONBUYER_P50 = "exp.holiday_bonus_amount_nonbuyer.p50",
                                *HOLIDAY_BONUS_AMOUNT_NONBUYER_P75 = "exp.holiday_bonus_amount_nonbuyer.p75";
    static constexpr const char* BUSTOUT_BONUS_AMOUNT = "bustout_bonus_amount";
    static constexpr const char* INTERSTITIAL_GIFTS_INVITES = "interstitial_gifts_invites";
    static constexpr const char *MOBILE_INSTALL_BONUS_AMOUNT = "mobile_install_bonus_amount",
                                *MOBILE_INSTALL_BONUS_AMOUNT_35K = "exp.mobile_install_bonus_amount.35k",
                                *MOBILE_INSTALL_BONUS_AMOUNT_100K = "exp.mobile_install_bonus_amount.100k",
                                *MOBILE_INSTALL_BONUS_AMOUNT_500K = "exp.mobile_install_bonus_amount.500k",
                                *MOBILE_INSTALL_BONUS_AMOUNT_1M = "exp.mobile_install_bonus_amount.1M";
    static constexpr const char* SOCIAL_SPINS_L50_WEIGHT = "social_spins_L50_weight";
    static constexpr const char *FOUR_FINGER_ERROR_LOGGER = "four_finger_error_logger",
                                *FOUR_FINGER_ERROR_LOGGER_ON = "exp.four_finger_error_logger.on";
    static constexpr const char *HOLIDAY_THEME
        = "holiday_theme",
        *HOLIDAY_THEME_FALL = "exp.holiday_theme.Fall", *HOLIDAY_THEME_WINTER = "exp.holiday_theme.Winter",
        *HOLIDAY_THEME_VALENTINES = "exp.holiday_theme.Valentines", *HOLIDAY_THEME_STPATS = "exp.holiday_theme.StPats",
        *HOLIDAY_THEME_SPRING = "exp.holiday_theme.Spring", *HOLIDAY_THEME_EASTER = "exp.holiday_theme.Easter",
        *HOLIDAY_THEME_CINCOMAYO = "exp.holiday_theme.CincoMayo", *HOLIDAY_THEME_MOTHERS = "exp.holiday_theme.Mothers",
        *HOLIDAY_THEME_JULY4 = "exp.holiday_theme.July4", *HOLIDAY_THEME_SUMMER = "exp.holiday_theme.Summer",
        *HOLIDAY_THEME_THANKSGIVING = "exp.holiday_theme.Thanksgiving";
    static constexpr const char *POKER = "poker", *POKER_ON = "exp.poker.on";
    static constexpr const char* GIFT_SEND_LIMITER = "gift_send_limiter";
    static constexpr const char *GAMEACCOUNT_CROSSPROMO = "gameaccount_crosspromo",
                                *GAMEACCOUNT_CROSSPROMO_ON = "exp.gameaccount_crosspromo.on";
    static constexpr const char *TOURNAMENT_INITIALBET = "tournament_initialbet",
                                *TOURNAMENT_INITIALBET_10K = "exp.tournament_initialbet.10k",
                                *TOURNAMENT_INITIALBET_25K = "exp.tournament_initialbet.25k";
    static constexpr const char *PACKAGE_BASE_AMOUNTS = "package_base_amounts",
                                *PACKAGE_BASE_AMOUNTS_V1 = "exp.package_base_amounts.v1",
                                *PACKAGE_BASE_AMOUNTS_V2 = "exp.package_base_amounts.v2",
                                *PACKAGE_BASE_AMOUNTS_V3 = "exp.package_base_amounts.v3";
    static constexpr const char *FLOATER = "floater", *FLOATER_NONE = "exp.floater.none", *FLOATER_BEG = "exp.floater.beg",
                                *FLOATER_FRIEND = "exp.floater.friend";
    static constexpr const char *LEVEL_LIMIT_COLLECTIBLES = "level_limit_collectibles",
                                *LEVEL_LIMIT_COLLECTIBLES_ON = "exp.level_limit_collectibles.on";
    static constexpr const char* VIP_DAILY_CAP = "vip_daily_cap";
    static constexpr const char* NEW_PLAYER_DIRECT_PLAY_SLOTS = "new_player_direct_play_slots";
    static constexpr const char* ALT_CDN = "alt_cdn";
    static constexpr const char *MOBILE_OFFERWALL_V2 = "mobile_offerwall_v2",
                                *MOBILE_OFFERWALL_V2_NONE = "exp.mobile_offerwall_v2.none";
    static constexpr const char *BIG_WIN_SCREENSHOT = "big_win_screenshot",
                                *BIG_WIN_SCREENSHOT_OFF = "exp.big_win_screenshot.off",
                                *BIG_WIN_SCREENSHOT_ATTACHED_PHOTO = "exp.big_win_screenshot.attached_photo",
                                *BIG_WIN_SCREENSHOT_SEPARATE_PHOTO = "exp.big_win_screenshot.separate_photo",
                                *BIG_WIN_SCREENSHOT_THUMB_AND_SEPARATE_PHOTO = "exp.big_win_screenshot.thumb_and_separate_photo";
    static constexpr const char *REQUEST_HIDING = "request_hiding", *REQUEST_HIDING_ON = "exp.request_hiding.on";
    static constexpr const char *INCENTIVIZED_OG = "incentivized_og", *INCENTIVIZED_OG_ON = "exp.incentivized_og.on";
    static constexpr const char *CTR_LIMITING = "ctr_limiting", *CTR_LIMITING_ON = "exp.ctr_limiting.on";
    static constexpr const char *NOFLOATERS_OR_GIFTOFFERS = "noFloaters_or_GiftOffers",
                                *NOFLOATERS_OR_GIFTOFFERS_ON = "exp.noFloaters_or_GiftOffers.on";
    static constexpr const char *BINGO = "bingo", *BINGO_ON = "exp.bingo.on";
    static constexpr const char *NEW_PLAYER_ENTRY = "new_player_entry",
                                *NEW_PLAYER_ENTRY_TOPLOBBY = "exp.new_player_entry.topLobby",
                                *NEW_PLAYER_ENTRY_SLOTSLOBBY = "exp.new_player_entry.slotsLobby",
                                *NEW_PLAYER_ENTRY_BLACKJACKLOBBY = "exp.new_player_entry.blackjackLobby",
                                *NEW_PLAYER_ENTRY_POKERLOBBY = "exp.new_player_entry.pokerLobby",
                                *NEW_PLAYER_ENTRY_VIDEOPOKERLOBBY = "exp.new_player_entry.videoPokerLobby",
                                *NEW_PLAYER_ENTRY_BINGOLOBBY = "exp.new_player_entry.bingoLobby",
                                *NEW_PLAYER_ENTRY_KENOLOBBY = "exp.new_player_entry.kenoLobby",
                                *NEW_PLAYER_ENTRY_SLOTSGAME = "exp.new_player_entry.slotsGame",
                                *NEW_PLAYER_ENTRY_BLACKJACKGAME = "exp.new_player_entry.blackjackGame",
                                *NEW_PLAYER_ENTRY_POKERGAME = "exp.new_player_entry.pokerGame",
                                *NEW_PLAYER_ENTRY_VIDEOPOKERGAME = "exp.new_player_entry.videoPokerGame",
                                *NEW_PLAYER_ENTRY_BINGOGAME = "exp.new_player_entry.bingoGame",
                                *NEW_PLAYER_ENTRY_KENOGAME = "exp.new_player_entry.kenoGame";
    static constexpr const char *RETURNING_PLAYER_LOBBY = "returning_player_lobby",
                                *RETURNING_PLAYER_LOBBY_LASTGAMEPLAYED = "exp.returning_player_lobby.lastGamePlayed";
    static constexpr const char *DAILY_PRIZE_WHEEL = "daily_prize_wheel",
                                *DAILY_PRIZE_WHEEL_DISABLED = "exp.daily_prize_wheel.disabled";
    static constexpr const char* LEVELUP_PRIZE_WHEEL = "levelup_prize_wheel";
    static constexpr const char* QUEST_SYSTEM = "quest_system";
    static constexpr const char* POKER_TESTER = "poker_tester";
    static constexpr const char* POKER_DEV = "poker_dev";
    static constexpr const char *BUSTOUT_MOBILE_OFFERWALL = "bustout_mobile_offerwall",
                                *BUSTOUT_MOBILE_OFFERWALL_ON = "exp.bustout_mobile_offerwall.on";
    static constexpr const char* INCENTIVE_IPROMO = "incentive_ipromo";
    static constexpr const char *MOBILEPOKER = "mobilePoker", *MOBILEPOKER_ON = "exp.mobilePoker.on";
    static constexpr const char *SOCIAL_BAR = "social_bar", *SOCIAL_BAR_HH = "exp.social_bar.hh",
                                *SOCIAL_BAR_MM = "exp.social_bar.mm";
    static constexpr const char *ALL_XPROMOS = "all_xpromos", *ALL_XPROMOS_ON = "exp.all_xpromos.on";
    static constexpr const char *TRIALPAY_CANVAS = "trialpay_canvas", *TRIALPAY_CANVAS_LOW = "exp.trialpay_canvas.low",
                                *TRIALPAY_CANVAS_MID = "exp.trialpay_canvas.mid",
                                *TRIALPAY_CANVAS_HIGH = "exp.trialpay_canvas.high";
    static constexpr const char *TEMP_PROFILESHARE = "temp_profileshare", *TEMP_PROFILESHARE_ON = "exp.temp_profileshare.on";
    static constexpr const char *UNLOCK_ALL_SLOTS = "unlock_all_slots", *UNLOCK_ALL_SLOTS_ON = "exp.unlock_all_slots.on";
    static constexpr const char *DAILY_CHALLENGES = "daily_challenges", *DAILY_CHALLENGES_ON = "exp.daily_challenges.on";
    static constexpr const char *BINGO_POWERUP_CHARGING = "bingo_powerup_charging",
                                *BINGO_POWERUP_CHARGING_COOLDOWN = "exp.bingo_powerup_charging.cooldown";

    // Variants
    static constexpr const char *V1 = "v1", *V2 = "v2", *V3 = "v3", *V4 = "v4", *V5 = "v5", *V6 = "v6", *V7 = "v7", *V8 = "v8",
                                *V9 = "v9", *V10 = "v10", *V11 = "v11", *V12 = "v12", *DISABLE = "disable",
                                *ONE_NINETY_NINE = "one_ninety_nine", *FOUR_NINETY_NINE = "four_ninety_nine",
                                *NINE_NINETY_NINE = "nine_ninety_nine";
};

}
