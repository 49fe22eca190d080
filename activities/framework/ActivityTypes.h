/*
 * Fixes the numbers by which events are known to the panel table, the server and the client.
 * IGameActivity::SetActivityType uses a type's number to find its row in Activity_PanelConfig. The
 * schedule then says how the event's state follows from its times, and the display group says
 * which list shows it and whether its notify mark is passed on to an icon of the main screen. Type
 * and group numbers also come from live servers, so a number has to keep its meaning once it is in
 * use.
 */
#pragma once
// Kinds of events, the column Type of Activity_PanelConfig, and how they are scheduled and grouped.
//
// Types without a line in ActivitySpec.cpp are old events. Live servers may still send them; they have no tab, and few
// do anything at all. Leave their numbers reserved.

#include "engine/core/Enum.h"

// The numbers are data, not an order, so gaps such as 2, 23 and 147 to 157 must not be closed up.
// Don't test for a family of events by a range: kEventTypeEveryDayWelfare_1 to _4 are 87 to 90,
// but _5 is 180. Similar names are separate events: kEventNewYearStickerOld is 61,
// kEventNewYearSticker 231. The prefix varies between kEventType, kEvent and KEvent, so a search
// for one of them misses entries. ActivityUIControl.h declares this enum ahead with int32_t
// beneath it; the macro must give the same type, or the two declarations clash.
NAMED_ENUM(
    EnumActivityEventType, kEventTypeNone = 0, kEventTypeSuperLord = 1, kEventTypeAllianceActivity = 3,
    kEventTypeAllianceActBoss = 4, kEventTypeExchange = 5, kEventTypeExchangeLua = 6, kEventTypeCrossServerActivity = 7,
    kEventTypeDragonBattle = 8, kEventTypeDailyReward = 9, kEventTypeMerchant = 10, kEventTypeSacrifice = 11,
    kEventTypeLotteryTurntable = 12, kEventTypeHeroCome = 13, kEventTypeAllianceSpLord = 14, kEventTypeThrone = 15,
    kEventTypeHell = 16, kEventTypeMonsterCamp = 17, kEventTypeNewUserFee = 18, kEventTypeWorldBoss = 19,
    kEventTypeInviteFriends = 20, kEventTypeStronghold = 21, kEventTypeColosseo = 22, kEventTypeResourceGet = 24,
    kEventTypeColosseoSub = 25, kEventTypeKingdomDuel = 26, kEventTypeThanksPuzzle = 27, kEventTypeRTSWorldBOSS = 28,
    kEventTypeChristmasActivity = 29, KEventTypeCHristmasRandomGift = 30, kEventTypeChristmasPuzzle = 33,
    kEventTypeNewKingdom = 34, kEventTypeOptionalStore = 35, kEventTypeKingdomFirstKing = 37,
    kEventTypeCollectCandy = 38, kEventType7DaysSigninReward = 39, kEventTypeOneKill = 40, kEventTypeMoreKill = 41,
    kEventTypeDynamicTask = 42, kEventTypeSandArena = 43, kEventTypeVouchersShop = 44, kEventTypeCommonPuzzle = 45,
    kEventTypeNPCComing = 46, kEventTypeHighLand = 47, kEventTypeMonsterAndResource = 48,
    kEventTypeHalloweenWelfare = 49, kEventTypeHalloweenConsume = 50, kEventTypeTenLevel = 51,
    kEventTypeHalloweenLottery = 52, kEventTypeThanksgivingCharge = 53, kEventTypeTimeSpaceDoor = 54,
    kEventTypeChristmas2017 = 55, kEventTypeChristmasWelfare = 56, kEventTypeChristmas2017MoneyTree = 57,
    kEventTypePreRecharge = 58, kEventTypeChristmasAuction = 59, kEventTypeExchangeShop = 60,
    kEventNewYearStickerOld = 61, kEventDeluxeCheckIn = 62, kEventServiceCenter = 63, kEventTradingLine = 64,
    kEventTypePreRechargeNew = 65, kEventEasterDay = 68, kEventBank = 69, kEventStagingPost = 70, kEventWarrior = 71,
    kEventWorldCup = 72, kEventPrivilegePackage = 75, kEventMainCityUpgrade = 76, kEventFund = 77,
    kEventTypeFirstRecharge = 78, kEventTypeMonthCard = 79, kEventTypeWeekCard = 80, kEventTypeSevenDayTrain = 81,
    kEventTypeNewThanksgivingCharge = 82, kEventTypeNewDeluxeCheckIn = 83, kEventTypeCat = 84,
    kEventTypeGoldInvestment = 85, kEventTypeGoldLottery = 86, kEventTypeEveryDayWelfare_1 = 87,
    kEventTypeEveryDayWelfare_2 = 88, kEventTypeEveryDayWelfare_3 = 89, kEventTypeEveryDayWelfare_4 = 90,
    kEventTypeDailyExchange = 91, kEventTypeDailyGift = 93, kEventTypeDailyRecharge = 94, kEventTypeDailySpecial = 95,
    kEventTypeARActivity = 96, kEventTypeVideoShare = 97, kEventTypeLuckyLotto = 99, kEventTypeTurkeyComing = 100,
    kEventTypeHeroRebirth = 101, kEventTypeChristmasFirstRecharge = 102, kEventTypeChristmasHeroEvolve = 103,
    kEventTypeShopDay = 104, kEventTypeKingBlessing = 105, kEventTypeAllianceGroupBuy = 106, kEventTypePoker = 107,
    kEventTypeChristmasShop = 108, kEventTypeChristmasMembers = 109, kEventTypeChristmasPVE = 110,
    kEventTypeMilitaryDefendPVP = 111, kEventTypeEliteMilitaryDefendPVP = 112, kEventV2Aladdin = 113,
    kEventTypeChristmasDay = 114, kEventTypeLotteryChest = 115, kEventTypeBountyTask = 116, kEventTypeNewYearRts = 117,
    kEventTypeZodiacStrike = 118, kEventTypeValentinesFullAffection = 119, kEventTypeLeagueRanking = 120,
    kEventTypeBattlefieldTreasure = 121, kEventTypeGentleSecret = 122, kEventTypeBreak30 = 123,
    kEventTypeAnniversaryRecharge = 124, kEventTypeFourKingdoms = 125, kEventTypeMilitaryCompetition = 126,
    kEventTypePreferentialGift = 127, kEventTypeBoatRace = 128, kEventTypeAlienDefend = 129,
    kEventTypeHeroSpecialTrain = 130, kEventTypeHeroSwitch = 131, kEventTypeHeroDirectReplace = 132,
    kEventTypeLinkRecruit = 133, KEventTypeChargeLottery = 134, KEventTypeCamelLottery = 135,
    KEventTypeBattlefieldPass = 136, kEventTypeLinkCollection = 137, kEventTypeVipActivity = 138,
    kEventTypeLightDark = 139, kEventTypePeakBattle = 140, kEventTypeSubstitute = 141, kEventTypeBlackFriday = 142,
    kEventTypeRTSStrikeBackHard = 143, kEventTypeSkillTraning = 144, kEventTypeAirTransfer = 145,
    kEventTypeChristmasAccumlateRecharge = 146, kEventTypeChristmasGiftCard = 158, kEventTypeChristmasStore = 159,
    kEventTypeExchangeGift = 160, kEventChristmasRecharge2019 = 161, kEventTypeElfGift = 162,
    kEventTypeChristmasInvestment = 163, kEventTypeChristmas2019Recruit = 164, KEventTypeRTS_Brick_Tower = 165,
    KEventTypeFourKing = 167, KEventTypeConstantRecharge = 168, kEventTypeKillNian = 169, kEventTypeMilitaryRank = 170,
    kEventTypeAllianceBattle = 171, kEventTypeValentineDay2020 = 172, kEventTypeEventSchedule = 173,
    kEventTypeBigSmash = 174, kEventTypeContinueRecharge = 175, kEventTypeUniversalCelebration = 178,
    kEventTypeStoryBook = 179, kEventTypeEveryDayWelfare_5 = 180, kEventTypeBattleLose = 181, kEventTypeSinglePVP = 182,
    kEventTypePVPQuest = 183, kEventTypeRecall = 184, kEventTypeFlowback = 185, kEventTypeVote = 186,
    kEventRewardAd = 187, kEventShootBallon = 188, kEventBuildBoat = 189, kEventExchangeStore = 194,
    kEventAllianceInteract = 195, kEventHeroVote = 196, kEventAttentionPublicAccounts = 198, kEventBattleLeague = 199,
    kEventQixiPuzzle = 200, kEventChurnPushQuest = 201, kEventTypeGhostRichman = 202, kEventTypeLuckyTreasure = 203,
    kEventTypeResponsiveHouse = 204, kEventTypeBackFlowLogin = 205, kEventTypeBackFlowExchange = 206,
    kEventTypeBackEveryDayWelfare = 207, kEventTypeGentleSecretV2 = 208, kEventTypeToyAdventure = 209,
    kEventTypeBackFlowGift = 210, kEventTypeLandingGifts = 211, kEventTypeCultivateDrag = 212,
    kEventTypeMidAutumnGuess = 213, kEventTypeRushGift = 214, kEventTypeLuckyBeaten = 215,
    kEventTypeHalloweenCollection = 216, kEventTypeLeapUpgrade = 217, kEventTypeLimitTimeExperience = 218,
    kEventTypePullPayTroopDesign = 219, kEventTypePullPayVipProgress = 220, kEventTypePullPayGem = 221,
    kEventTypePullPayProfession = 222, kEventTypePullPayCommand = 223, kEventTypePullPaySkillBook = 224,
    kEventTypeMysteryStore = 225, kEventTypeAirplaneEquipSwitch = 226, kEventBreakingLimits = 227,
    kEventCrazyDisconuntShop = 228, kEventChristmas2020Privilege = 229, kEventPointDiscountSeason = 230,
    kEventNewYearSticker = 231, kEventChristmasOverflowFeedBack = 232, kEventNewYearInteractActivity = 233,
    kEventNewYearWish = 234, kEventFreeMigration = 235, kEventGardenLife = 236, kEventNewYearActive = 237,
    kEventValentine2021 = 238, kEventToySoldierHq = 239, kEventHeroCardExchange = 240, KEventWorldArena = 241,
    kEventCapsuleToys = 242, kEventMergeEvent = 243, kEventFighterLottery = 244, kEventKelPrinter = 245,
    kEventTypeNationalWar = 246, kEventTypeToyHandBook = 247, kEventTypeAnniversaryReport = 248,
    kEventTypeRTSMaze = 249, kEventTypeSmileyTreasure = 250, kEventTypeCumulativeQuantity = 1001,
    kEventTypeCumulativeTime = 1002, kEventTypeMonthSignIn = 1003, kEventTypeNewPlayerQianDao = 1004,
    kEventTypeContinuousRecharge = 1005, kEventTypeCrazyRobot = 1006, kEventTypeRTS_CHALLENGE = 1007,
    kEventTypeRTS_StrikeBack = 1008, kEventTypeRTS_World_Boss = 1009, KEventTypeRTS_Personal_boss = 1010,
    kEventTypeTimeRwd = 1020, kEventTypeThroneTreasure = 1021, kEventTypePackageDiscount = 1022,
    kEventTypeBusinessman = 1023, kEventTypeHeroShop = 1024, kEventTypeSignInLottery = 1025)

enum class EnumActivitySchedule : int32_t {
    // This is -1 because 0 is a real schedule. The base IGameActivity::OnDecide answers with the
    // state None before it looks at any times, so CanShow is false even between start and end.
    None = -1,
    // That holds once IsParsedWithInit is set. Until then GetCustomizedState falls through to the
    // times, as for ServerWithSchedule: with both times still 0 the result is End, not Open.
    ServerWithoutSchedule = 0,  // open as soon as the server has sent it, whatever its times are
    // The start second belongs to the event and the end second doesn't: with 100 and 200 it is
    // PendingStart at 99, Open at 100 and at 199, and End at 200.
    ServerWithSchedule = 1,     // open between its times
    // The unlock and offline tests in the base OnDecide still come first, so even such an event
    // can be hidden.
    ClientLongTerm = 2          // always open
};
// The list that shows an event. Our table and game server use only None, Activity, RTS and Reflux; live servers can
// move an event to any other.
enum class EnumActivityDisplayGroup : int32_t {
    // None is 0 here but -1 in EnumActivitySchedule, so the two can't be cast into each other.
    // IGameActivity::OnBoolNotifyChanged drops changes of the notify mark for this group, as it
    // does for RTS and Anniversary.
    None = 0,
    Activity = 1,
    Welfare = 2,
    // When such an event is asked for by type, no frame is on top and it isn't open,
    // ActivityUIControl shows an alert with its unlock tips. For the other groups it opens the
    // page without asking CanShow.
    RTS = 3,  // on the campaign's map
    Special = 4,
    Christmas = 5,
    Anniversary = 6,
    Reflux = 7,  // for players who come back
    Halloween2020 = 8,
    // A group added after this one has its notify mark passed on to ShortcutManager by default. If
    // no icon opens the new group, add it to the early return in OnBoolNotifyChanged.
    Spring2021 = 9
};
