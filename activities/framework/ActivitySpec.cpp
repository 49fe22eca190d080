/*
 * Makes the object that runs an event, chosen by the event's type. One list of events is expanded
 * twice, first into declarations of maker functions and then into the cases of a switch, so the
 * two can't drift apart. Each maker is defined in its event's own source, which keeps the events'
 * headers out of here. A new event therefore needs its enum value, a line in the list and a maker
 * whose namespace and class match that line. An unknown enum value stops the compiler, while a
 * maker that is declared here but defined nowhere shows only when the program is linked.
 */
#include "activities/framework/ActivitySpec.h"

#include "activities/framework/ActivityTypes.h"
#include "activities/framework/views/FragmentActivityViewBase.h"

// A line for each event, in any order. Its source has ACTIVITY_MAKER(Class, Page), inside its namespace.
// clang-format off
#define ACTIVITIES(EVENT) \
    EVENT(kEventTypeSuperLord, SuperLord, SuperLordActivity) \
    EVENT(kEventTypeAllianceSpLord, AllianceScore, AllianceActivity) \
    EVENT(kEventTypeThrone, Throne, ActivityNormalThrone) \
    EVENT(kEventTypeHell, Hell, HellActivity) \
    EVENT(kEventTypeWorldBoss, WorldBosses, WorldBossActivity) \
    EVENT(kEventTypeMonsterCamp, MonsterCamp, MonsterCampActivity) \
    EVENT(kEventTypeColosseoSub, Arcade, ActivityArcadeGame) \
    EVENT(KEventTypeCHristmasRandomGift, RandomGifts, RandomGiftActivity) \
    EVENT(kEventTypeOptionalStore, OptionalStores, OptionalStoreActivity) \
    EVENT(kEventTypeKingdomFirstKing, FirstKing, FirstKingActivity) \
    EVENT(kEventTypeNPCComing, NpcComings, NpcComingActivity) \
    EVENT(kEventTypeMonsterAndResource, MonsterResource, MonsterAndResourceActivity) \
    EVENT(kEventType7DaysSigninReward, BattleFieldSupply, BattleFieldSupplyActivity) \
    EVENT(kEventTypeOneKill, Throne, ActivityKillThrone) \
    EVENT(kEventTypeMoreKill, Throne, ActivityCrossKillThrone) \
    EVENT(kEventTypeDynamicTask, DynamicTask, DynamicTaskActivity) \
    EVENT(kEventTypeSandArena, SandArena, SandArenaActivity) \
    EVENT(kEventTypeThanksgivingCharge, RedemptionPresent, RedemptionPresentActivity) \
    EVENT(kEventTypeTenLevel, Ladder, LadderCompetitionActivity) \
    EVENT(kEventTypeExchangeShop, ExchangeShop, ActivityExchangeShop) \
    EVENT(kEventTypeVouchersShop, VouchersShop, VouchersShopActivity) \
    EVENT(kEventTypeCommonPuzzle, CommonPuzzle, CommonPuzzleActivity) \
    EVENT(kEventTypeHalloweenWelfare, HalloweenWelfare, HalloweenWelfareActivity) \
    EVENT(kEventMainCityUpgrade, MainCityUpgrade, MainCityUpgradeActivity) \
    EVENT(kEventDeluxeCheckIn, MonthCheckIn, DeluxeCheckInActivity) \
    EVENT(kEventServiceCenter, ServiceCenter, ServiceCenterActivity) \
    EVENT(kEventTypePreRechargeNew, PreRecharge, PreRechargeNewActivity) \
    EVENT(kEventStagingPost, StagingPost, StagingPostActivity) \
    EVENT(kEventFund, Funds, GrowthFundActivity) \
    EVENT(kEventTypeFirstRecharge, FirstRecharge, FirstRechargeActivity) \
    EVENT(kEventTypeMonthCard, Cards, ActivityMonthCard) \
    EVENT(kEventTypeWeekCard, Cards, ActivityWeekCard) \
    EVENT(kEventTypeSevenDayTrain, SevenDayTrain, SevenDayTrainActivity) \
    EVENT(kEventTypeNewThanksgivingCharge, SuperReward, ThanksgivingRechargeActivity) \
    EVENT(kEventTypeCat, LuckyCat, LuckyCatActivity) \
    EVENT(kEventTypeGoldInvestment, Funds, GoldInvestmentActivity) \
    EVENT(kEventTypeGoldLottery, GoldLottery, GoldLotteryActivity) \
    EVENT(kEventTypeEveryDayWelfare_1, DailyWelfare, EveryDayWelfareActivity1) \
    EVENT(kEventTypeEveryDayWelfare_2, DailyWelfare, EveryDayWelfareActivity) \
    EVENT(kEventTypeEveryDayWelfare_3, DailyWelfare, EveryDayWelfareActivity) \
    EVENT(kEventTypeEveryDayWelfare_4, DailyWelfare, EveryDayWelfareActivity) \
    EVENT(kEventTypeDailyExchange, DailyExchange, DailyExchangeActivity) \
    EVENT(kEventTypeDailyGift, DailyPacks, DailyGiftActivity) \
    EVENT(kEventTypeDailyRecharge, DailyExchange, DailyRechargeActivity) \
    EVENT(kEventTypeDailySpecial, DailyPacks, DailySpecialActivity) \
    EVENT(kEventTypeKingBlessing, KingBlessing, KingBlessingActivity) \
    EVENT(kEventTypePoker, Poker, ActivityPoker) \
    EVENT(kEventTypeTurkeyComing, TurkeyComing, TurkeyComingActivity) \
    EVENT(kEventTypeHeroRebirth, HeroExchange, ActivityHeroUpgradeQualityActivity) \
    EVENT(kEventTypeChristmasFirstRecharge, FirstRecharge, ChristmasFirstRechargeActivity) \
    EVENT(kEventTypeChristmasHeroEvolve, HeroTraining, ActivityHeroEvolveActivity) \
    EVENT(kEventTypeChristmasPVE, ChristmasPve, ChristmasPveActivity) \
    EVENT(kEventTypeBountyTask, Bounty, BountyTaskActivity) \
    EVENT(kEventTypeNewYearRts, NewYearRts, NewYearRTSActivity) \
    EVENT(kEventTypeBattlefieldTreasure, BattlefieldTreasure, BattlefieldTreasureActivity) \
    EVENT(kEventTypeGentleSecret, GentleSecret, ActivityGentleSecretActivity) \
    EVENT(KEventTypeBattlefieldPass, BattlefieldPass, BattlefieldPassActivity) \
    EVENT(kEventTypeAnniversaryRecharge, AnniversaryRecharge, AnniversaryRechargeActivity) \
    EVENT(kEventTypeLeagueRanking, League, LeagueRankActivity) \
    EVENT(kEventTypeAlienDefend, AlienDefend, AlienDefendActivity) \
    EVENT(kEventTypePreferentialGift, PreferentialGift, ActivityPreferentialGiftActivity) \
    EVENT(kEventTypeBoatRace, BoatRace, ActivityBoatRaceActivity) \
    EVENT(kEventTypeHeroSpecialTrain, HeroTraining, HeroSpecialTrainActivity) \
    EVENT(kEventTypeHeroSwitch, HeroSwitch, HeroSwitchActivity) \
    EVENT(kEventTypeHeroDirectReplace, HeroExchange, ActivityHeroDirectReplaceActivity) \
    EVENT(kEventTypeLinkRecruit, LinkRecruit, ActivityLinkRecruitActivity) \
    EVENT(kEventTypeChristmasInvestment, ChristmasInvestment, ActivityChristmasInvestment) \
    EVENT(kEventTypeChristmas2019Recruit, LinkRecruit, ActivityLinkRecruitActivity) \
    EVENT(kEventTypeLinkCollection, LinkCollection, ActivityLinkCollection) \
    EVENT(kEventTypeGentleSecretV2, GentleSecret, ActivityGentleSecretActivityV2) \
    EVENT(kEventFreeMigration, FreeMigration, FreeMigrationActivity) \
    EVENT(kEventTypeFlowback, Flowback, ActivityFlowback) \
    EVENT(kEventTypeRecall, RecallFriend, ActivityRecallFriend) \
    EVENT(kEventTypePeakBattle, PeakBattle, PeakBattleActivity) \
    EVENT(KEventTypeChargeLottery, ChargeLottery, ChargeLotteryActivity) \
    EVENT(KEventTypeCamelLottery, CamelStore, ActivityCamelStore) \
    EVENT(kEventTypeRTSStrikeBackHard, StrikeBack, RTSStrikeBackHardActivity) \
    EVENT(kEventTypeSkillTraning, HeroTraining, ActivitySkillTraining) \
    EVENT(kEventTypeAirTransfer, AirTransfer, ActivityAirTransferActivity) \
    EVENT(KEventTypeFourKing, FourKings, FourKingActivity) \
    EVENT(kEventTypeMilitaryRank, MilitaryRank, ActivityMilitaryRank) \
    EVENT(kEventTypeEventSchedule, EventSchedule, ActivityEventSchedule) \
    EVENT(kEventTypeVipActivity, Members, ActivityVip) \
    EVENT(kEventTypeLightDark, LightDark, ActivityLightDark) \
    EVENT(kEventTypeSubstitute, Substitute, ActivitySubstituteActivity) \
    EVENT(kEventTypeBlackFriday, BlackFriday, BlackFridayActivity) \
    EVENT(kEventTypeChristmasAccumlateRecharge, AccumulateRecharge, ChristmasAccumulateRecharge) \
    EVENT(kEventTypeStoryBook, StoryBook, StoryBookActivity) \
    EVENT(kEventTypeExchangeGift, ExchangeGift, ActivityExchangeGift) \
    EVENT(kEventTypeChristmasGiftCard, ChristmasGiftCard, ActivityChristmasGiftCardActivity) \
    EVENT(kEventChristmasRecharge2019, ChristmasRecharge2019, ChristmasRecharge2019Activity) \
    EVENT(KEventTypeConstantRecharge, ConstantRecharge, ActivityConstantRecharge) \
    EVENT(kEventTypeBigSmash, BigSmash, BigSmashActivity) \
    EVENT(kEventTypeAllianceBattle, AllianceBattles, AllianceBattleActivity) \
    EVENT(kEventTypeContinueRecharge, ContinueRecharge, ContinueRechargeActivity) \
    EVENT(kEventTypeEveryDayWelfare_5, DailyWelfare, EveryDayWelfareActivity) \
    EVENT(kEventTypeBattleLose, BattleLose, ActivityBattleLose) \
    EVENT(kEventTypeValentineDay2020, Valentine, ActivityValentineDay2020) \
    EVENT(kEventTypeUniversalCelebration, UniversalCelebration, ActivityUniversalCelebration) \
    EVENT(kEventTypeSinglePVP, SinglePvp, ActivitySinglePVP) \
    EVENT(kEventTypePVPQuest, PvpQuests, ActivityPvpQuest) \
    EVENT(kEventTypeVote, Votes, ActivityVote) \
    EVENT(kEventShootBallon, ShootBallon, ActivityShootBallon) \
    EVENT(kEventBuildBoat, BuildBoat, ActivityBuildBoat) \
    EVENT(kEventRewardAd, RewardAds, RewardAdvertisement) \
    EVENT(kEventExchangeStore, ExchangeStore, ActivityExchangeStore) \
    EVENT(kEventHeroVote, HeroVote, ActivityHeroVote) \
    EVENT(kEventAllianceInteract, AllianceInteract, ActivityAllianceInteract) \
    EVENT(kEventQixiPuzzle, Jigsaw, ActivityQixiPuzzle) \
    EVENT(kEventBattleLeague, BattleLeagues, ActivityBattleLeague) \
    EVENT(kEventChurnPushQuest, ChurnPush, ActivityChurnPushQuest) \
    EVENT(kEventTypeGhostRichman, GhostRichman, ActivityGhostRichman) \
    EVENT(kEventTypeLuckyTreasure, LuckyTreasure, ActivityLuckyTreasure) \
    EVENT(kEventTypeResponsiveHouse, ResponsiveHouse, ResponsiveHouseActivity) \
    EVENT(kEventTypeBackFlowLogin, BackFlowLogin, ActivityBackFlowLogin) \
    EVENT(kEventTypeBackFlowExchange, BackflowExchange, ActivityBackflowExchange) \
    EVENT(kEventTypeBackEveryDayWelfare, BackFlowHardWork, BackFlowHardWorkActivity) \
    EVENT(kEventTypeLandingGifts, LandingGifts, LandingGiftsActivity) \
    EVENT(kEventTypeToyAdventure, ToyAdventure, ActivityToyAdventure) \
    EVENT(kEventTypeBackFlowGift, BackFlowGift, BackFlowGiftActivity) \
    EVENT(kEventTypeCultivateDrag, CultivateDrag, ActivityCultivateDrag) \
    EVENT(kEventTypeMidAutumnGuess, HeroGuess, ActivityMidAutumnGuess) \
    EVENT(kEventTypeRushGift, RushGift, RushGiftActivity) \
    EVENT(kEventTypeLuckyBeaten, LuckyBeaten, ActivityLuckBeatenMain) \
    EVENT(kEventTypeHalloweenCollection, HalloweenCollection, HalloweenCollectionActivity) \
    EVENT(kEventTypeLeapUpgrade, LeapUpgrades, LeapUpgrade) \
    EVENT(kEventTypePullPayTroopDesign, PullPay, PullPayActivity) \
    EVENT(kEventTypePullPayVipProgress, PullPay, PullPayActivity) \
    EVENT(kEventTypePullPayGem, PullPay, PullPayActivity) \
    EVENT(kEventTypePullPayProfession, PullPay, PullPayActivity) \
    EVENT(kEventTypePullPayCommand, PullPay, PullPayActivity) \
    EVENT(kEventTypePullPaySkillBook, PullPay, PullPayActivity) \
    EVENT(kEventTypeLimitTimeExperience, LimitTimeExperience, ActivityLimitTimeExperience) \
    EVENT(kEventTypeMysteryStore, MysteryStore, ActivityMysteryStore) \
    EVENT(kEventBreakingLimits, BreakingLimits, BreakingLimitsActivity) \
    EVENT(kEventTypeAnniversaryReport, AnniversaryReports, AnniversaryReport) \
    EVENT(kEventAttentionPublicAccounts, AttentionAccounts, ActivityAttentionPublicAccounts) \
    EVENT(kEventTypeAirplaneEquipSwitch, EquipSwitch, AirplaneEquipSwitchActivity) \
    EVENT(kEventTypeChristmasStore, ChristmasStore, ActivityChristmasStore) \
    EVENT(kEventTypeElfGift, ElfGift, ElfGiftActivity) \
    EVENT(kEventTypeKillNian, KillNian, KillNianActivity) \
    EVENT(kEventCrazyDisconuntShop, DiscountShop, CrazyDiscountShopActivity) \
    EVENT(kEventPointDiscountSeason, PointDiscountSeason, PointDiscountSeasonActivity) \
    EVENT(kEventChristmas2020Privilege, Christmas2020Privilege, Christmas2020PrivilegeActivity) \
    EVENT(kEventNewYearSticker, NewYearStickers, NewYearStickerActivity) \
    EVENT(kEventNewYearInteractActivity, NewYearInteract, NewYearInteractActivity) \
    EVENT(kEventNewYearWish, NewYearWish, NewYearWishActivity) \
    EVENT(kEventChristmasOverflowFeedBack, ChristmasOverflow, ChristmasOverflowFeedBackActivity) \
    EVENT(kEventGardenLife, GardenLife, GardenLifeActivity) \
    EVENT(kEventNewYearActive, SpringFestival, NewYearActive) \
    EVENT(kEventValentine2021, Valentine2021, ActivityValentine2021) \
    EVENT(kEventToySoldierHq, ToySoldierHq, ActivityToySoldierHq) \
    EVENT(KEventTypeRTS_Brick_Tower, BrickTower, RTSActivityBrickTower) \
    EVENT(kEventTypeRTSMaze, Maze, RTSMazeActivity) \
    EVENT(kEventTypeSmileyTreasure, SmileyTreasure, SmileyTreasureActivity) \
    EVENT(KEventWorldArena, WorldArena, ActivityWorldArena) \
    EVENT(kEventHeroCardExchange, CardExchange, HeroCardExchange) \
    EVENT(kEventCapsuleToys, Capsules, CapsuleToys) \
    EVENT(kEventMergeEvent, MergeEvent, MergeEventActivity) \
    EVENT(kEventFighterLottery, FighterLottery, FighterLottery) \
    EVENT(kEventKelPrinter, KelPrinter, ActivityKelPrinter) \
    EVENT(kEventTypeNationalWar, NationalWar, ActivityNationalWarThrone) \
    EVENT(kEventTypeToyHandBook, ToyHandBook, ToyHandBook) \
    EVENT(kEventTypeMonthSignIn, MonthCheckIn, MonthCheckInActivity) \
    EVENT(kEventTypeNewPlayerQianDao, PlayerQianDao, PlayerQianDaoActivity) \
    EVENT(kEventTypeCrazyRobot, CrazyRobot, CrazyRobotOperation) \
    EVENT(kEventTypeRTS_StrikeBack, StrikeBack, RTSStrikeBackActivity) \
    EVENT(kEventTypeRTS_World_Boss, RobotBoss, RTSActivityBossActivity) \
    EVENT(KEventTypeRTS_Personal_boss, PersonalBoss, RTSPersonalBossActivity) \
    EVENT(kEventTypeTimeRwd, TimeRwd, TimeRwdOperation) \
    EVENT(kEventTypePackageDiscount, PackageDiscounts, PackageDiscountOperation) \
    EVENT(kEventTypeHeroShop, HeroShops, HeroShopOperation) \
    EVENT(kEventTypeThroneTreasure, ThroneTreasure, ThroneTreasureOperation) \
    EVENT(kEventTypeBusinessman, Businessmen, BusinessmenActivity) \
    EVENT(kEventTypeSignInLottery, SignInLottery, ActivitySignInLotteryActivity) \
    // the end of the list

#define DECLARE_MAKER(Type, Namespace, Class) namespace Namespace { Ref<IGameActivity> Make##Class(const ActivityContext&); }
// For the line of kEventTypeHell, DECLARE_MAKER gives "namespace Hell { Ref<IGameActivity>
// MakeHellActivity(const ActivityContext&); }" and this one gives "case
// EnumActivityEventType::kEventTypeHell: return Hell::MakeHellActivity(context);". The name
// context is not a parameter of the macro: it is taken from the function around it, so renaming it
// there breaks every case. Lines may share a namespace and even a class. The six PullPay lines
// declare the same function six times, which C++ allows, and their six cases all call it.
#define CALL_MAKER(Type, Namespace, Class) case EnumActivityEventType::Type: return Namespace::Make##Class(context);
// clang-format on

ACTIVITIES(DECLARE_MAKER)

Ref<IGameActivity> ActivitySpec::GetActivityInstanceByType(const ActivityContext& context, EnumActivityEventType type) {
    // The type only picks the case; the maker receives the context and nothing else. A class that
    // serves several types, such as EveryDayWelfareActivity for kEventTypeEveryDayWelfare_2 to _5,
    // must therefore learn which one it is from the context or after it is made. Since every line
    // becomes a case label, a type can stand in the list only once: a second line with it, or with
    // another enum name of the same number, doesn't compile. That is also why the order of the
    // lines has no effect on the result.
    switch (type) {
        // Each case returns, so none runs on into the next. A type without a line, or a number the
        // enum doesn't name, reaches the default and becomes an UnImplementActivity with the plain
        // page. A forgotten line thus gives no error, and because of the default the compiler
        // usually won't warn of the unhandled value either. In the list every event's line must
        // end with a backslash, and the closing comment must stay last and without one: lines are
        // joined before comments are removed, so a comment in the middle would swallow the events
        // after it.
        ACTIVITIES(CALL_MAKER)
        default: return MakeActivity<UnImplementActivity, FragmentActivityNormalSubView>(context);
    }
}
