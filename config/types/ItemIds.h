#pragma once
// Items that the code knows by their ids, which are those of GoodsConfig, under the names that players read. An item
// that only one file knows can have its constant there. Those without a row in GoodsConfig are items of other seasons,
// events and stores: what the code does with them begins once a row and a source exist.

#include <cstdint>

namespace ItemIds {

// those that move the city. RandomRelocator also stands for an event's item that the server hasn't named yet
constexpr int32_t RandomRelocator = 200001, AdvancedRelocator = 200002, BeginnersRelocator = 200005,
                  AllianceRelocator = 200008, RaidersRelocator = 210143, WarRelocator = 213255, ArenaRelocator = 213316,
                  LeagueRelocator = 213663;

// letters, names, talents
constexpr int32_t GiftLetter = 200010, GiftWrapping = 200013, AllianceGiftLetter = 200014, Horn = 200011,
                  RenameCard = 200021, TalentReset = 211413, DecorationVoucher = 211765, FieldManual = 211221,
                  SecretManual = 211222;

// buildings and what they make
constexpr int32_t SecondBuilder = 200101, BuildingPlans = 210422, LandPermit = 210434, InstantConstruction = 211549,
                  WarHorn = 210977, WallRepairKit = 200033, WoodBoost = 211319, OtherWoodBoost = 200027,
                  FoodBoost = 211320, IronBoost = 211321, StoneBoost = 211322, CrystalBoost = 211323,
                  HospitalBoost = 210256, Gold100 = 200360, Wood10K = 200301, SpeedUp5Minutes = 200201,
                  SpeedUp1Hour = 200203, SpeedUp8Hours = 200204;

// troops and marches
constexpr int32_t MarchRecall = 200004, RallyRecall = 200006, MarchSizeBoost = 200451, StealthScout = 211551,
                  SupplyRadar = 211552, LinkagePass = 211938, AssaultDrillManual = 210609, ArmourDrillManual = 210610,
                  SurvivalDrillManual = 210611, ForcedMarchManual = 210612, ArenaBoost1 = 210572, ArenaBoost2 = 210573,
                  OrderOfAttack = 211854;

// heroes
constexpr int32_t RecruitingOrder = 210257, EliteRecruitingOrder = 210258, OrderOfHonour = 211112,
                  GreatOrderOfHonour = 210462, ConfidentialOrder = 211057, ChristmasOrder = 210877,
                  GuestsInvitation = 211424, LinkRecruitingOrder = 211937, TransferRequest = 210532,
                  TransferRequest2 = 213798, ElixirOfLife = 210279, SmellingSalts = 210280;

// planes
constexpr int32_t SupplyTicket = 210531, SupplyTicket2 = 211146, SupplyTicket3 = 211147, Scanner = 210738,
                  ExchangeStone = 210739, AviationSteel = 210740, FlightManual = 211742, TacticsReview = 211766;

// the campaign
constexpr int32_t SignalBeacon = 210485, GreenSweepTicket = 210542, BlueSweepTicket = 210574,
                  PurpleSweepTicket = 210575, OrangeSweepTicket = 210576, GoldenSweepTicket = 211576;

// events and packs
constexpr int32_t Bullets = 210137, BoxOfBullets = 210138, CrateOfBullets = 210139, ChestOfBullets = 210140,
                  TruckloadOfBullets = 210141, LuckyTicket = 210619, Challenge = 210620, Spyglass = 210621,
                  BoxKey = 210622, SmileyCoin = 210623, PresentCard = 210748, BraveMission = 211277,
                  TrainingBox = 211290, RewardCard = 211291, ChristmasShopCoin = 211468, DiscountCard = 211640,
                  GreatDiscountCard = 211547, MilitaryCompetitionItem = 211767, GoldPalaceSkin = 211773,
                  MarshalsImage = 211774, HeroSwitchCoin = 211922, TrainingPlan = 211924, WoodenHammer = 213750,
                  IronHammer = 213751, GoldenHammer = 213752;

// without a use
constexpr int32_t Unusable = 200026, FormerCurrency1 = 210205, FormerCurrency2 = 211087, FormerCurrency3 = 211572;

}  // namespace ItemIds
