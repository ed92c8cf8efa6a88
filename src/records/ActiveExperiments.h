#pragma once

namespace enums {

// The experiments that the client knows, and the switches among them by their whole tags.
struct ActiveExperiments {
    static constexpr const char *PAYMENTS_TESTER
        = "payments_tester",
        *BUSTOUT_HARSH = "bustout_harsh", *CLICKWALL = "clickwall", *UPSELL_BUSTOUT = "upsell_bustout",
        *MFS_SELECT_ALL = "mfs_select_all", *LIMIT_LIVE_PLAYERS_BY_FRIENDS = "limit_live_players_by_friends",
        *LIVE_PLAYERS_IN_FRIENDLIST = "live_players_in_friendlist", *SHOW_POPUP_XPROMO = "show_popup_xpromo",
        *SHOW_HINT_ON_ACTION_ICON = "show_hint_on_action_icon", *STARTING_ZOL_TS = "starting_zol_ts",
        *ANNOUNCER_SOUNDS = "announcer_sounds", *STARTING_CHIPS = "starting_chips", *NGAGE = "ngage",
        *SOCIAL_SLOTS = "social_slots", *TOURNAMENT_SLOTS = "tournament_slots",
        *SEASONALDISCOUNTTHEMES = "seasonalDiscountThemes", *QUESTREWARDNERFTEST = "questRewardNerfTest",
        *APPLOVIN_SHOW_ADS = "applovin_show_ads", *NEW_PLAYER_INITIAL_LOBBY = "new_player_initial_lobby",
        *ALLOW_NEW_CHIPS_SCALES = "allow_new_chips_scales", *END_FTUE_CHIP_BALANCE = "end_ftue_chip_balance",
        *PACKAGE_BONUS_LEVEL = "package_bonus_level", *TARGET_PRODUCT_RANGE = "target_product_range",
        *TOURNAMENT_BUY_IN_DEFAULT = "tournament_buy_in_default", *APPENTRY_INVITE_MFS = "appentry_invite_mfs",
        *UNLOCK_THEME_PRICE = "unlock_theme_price", *KENO = "keno", *NEW_USER_SIMPLE_LOBBY = "new_user_simple_lobby",
        *SHOW_FACEBOOK_SPECIAL_SALE = "show_facebook_special_sale", *SHOW_VERBOSE_CLIENT_LOGGING = "show_verbose_client_logging",
        *SHOW_HOME_PAGE_INLINE = "show_home_page_inline", *ALLOW_MOBILE_ENV_CHANGE = "allow_mobile_env_change",
        *HOLIDAY_BONUS_AMOUNT_BUYER = "holiday_bonus_amount_buyer",
        *HOLIDAY_BONUS_AMOUNT_NONBUYER = "holiday_bonus_amount_nonbuyer", *BUSTOUT_BONUS_AMOUNT = "bustout_bonus_amount",
        *INTERSTITIAL_GIFTS_INVITES = "interstitial_gifts_invites", *MOBILE_INSTALL_BONUS_AMOUNT = "mobile_install_bonus_amount",
        *SOCIAL_SPINS_L50_WEIGHT = "social_spins_L50_weight", *FOUR_FINGER_ERROR_LOGGER = "four_finger_error_logger",
        *HOLIDAY_THEME = "holiday_theme", *POKER = "poker", *GIFT_SEND_LIMITER = "gift_send_limiter",
        *GAMEACCOUNT_CROSSPROMO = "gameaccount_crosspromo", *TOURNAMENT_INITIALBET = "tournament_initialbet",
        *PACKAGE_BASE_AMOUNTS = "package_base_amounts", *FLOATER = "floater",
        *LEVEL_LIMIT_COLLECTIBLES = "level_limit_collectibles", *VIP_DAILY_CAP = "vip_daily_cap",
        *NEW_PLAYER_DIRECT_PLAY_SLOTS = "new_player_direct_play_slots", *ALT_CDN = "alt_cdn",
        *MOBILE_OFFERWALL_V2 = "mobile_offerwall_v2", *BIG_WIN_SCREENSHOT = "big_win_screenshot",
        *REQUEST_HIDING = "request_hiding", *INCENTIVIZED_OG = "incentivized_og", *CTR_LIMITING = "ctr_limiting",
        *NOFLOATERS_OR_GIFTOFFERS = "noFloaters_or_GiftOffers", *BINGO = "bingo", *NEW_PLAYER_ENTRY = "new_player_entry",
        *RETURNING_PLAYER_LOBBY = "returning_player_lobby", *DAILY_PRIZE_WHEEL = "daily_prize_wheel",
        *LEVELUP_PRIZE_WHEEL = "levelup_prize_wheel", *QUEST_SYSTEM = "quest_system", *POKER_TESTER = "poker_tester",
        *POKER_DEV = "poker_dev", *BUSTOUT_MOBILE_OFFERWALL = "bustout_mobile_offerwall", *INCENTIVE_IPROMO = "incentive_ipromo",
        *MOBILEPOKER = "mobilePoker", *SOCIAL_BAR = "social_bar", *ALL_XPROMOS = "all_xpromos",
        *TRIALPAY_CANVAS = "trialpay_canvas", *TEMP_PROFILESHARE = "temp_profileshare", *UNLOCK_ALL_SLOTS = "unlock_all_slots",
        *DAILY_CHALLENGES = "daily_challenges", *BINGO_POWERUP_CHARGING = "bingo_powerup_charging";

    static constexpr const char *KENO_ON
        = "exp.keno.on",
        *SHOW_FACEBOOK_SPECIAL_SALE_ON = "exp.show_facebook_special_sale.on",
        *SHOW_VERBOSE_CLIENT_LOGGING_ON = "exp.show_verbose_client_logging.on",
        *SHOW_HOME_PAGE_INLINE_ON = "exp.show_home_page_inline.on",
        *ALLOW_MOBILE_ENV_CHANGE_ON = "exp.allow_mobile_env_change.on",
        *FOUR_FINGER_ERROR_LOGGER_ON = "exp.four_finger_error_logger.on", *POKER_ON = "exp.poker.on",
        *MOBILEPOKER_ON = "exp.mobilePoker.on", *GAMEACCOUNT_CROSSPROMO_ON = "exp.gameaccount_crosspromo.on",
        *LEVEL_LIMIT_COLLECTIBLES_ON = "exp.level_limit_collectibles.on", *REQUEST_HIDING_ON = "exp.request_hiding.on",
        *INCENTIVIZED_OG_ON = "exp.incentivized_og.on", *CTR_LIMITING_ON = "exp.ctr_limiting.on",
        *NOFLOATERS_OR_GIFTOFFERS_ON = "exp.noFloaters_or_GiftOffers.on", *BINGO_ON = "exp.bingo.on",
        *BUSTOUT_MOBILE_OFFERWALL_ON = "exp.bustout_mobile_offerwall.on", *ALL_XPROMOS_ON = "exp.all_xpromos.on",
        *TEMP_PROFILESHARE_ON = "exp.temp_profileshare.on", *UNLOCK_ALL_SLOTS_ON = "exp.unlock_all_slots.on",
        *DAILY_CHALLENGES_ON = "exp.daily_challenges.on";
};

}
