/*
 * Reads a gift card from the server's data and derives from its type and two parameters what it
 * gives, how it looks and what it says. The type decides how Para1 and Para2 are read, so Amount,
 * Resource, Building, Des and BuffTime each look at it or hold only for some types. Several checks
 * compare types by their order, so the numbers of the enum matter. Missing or unknown data leads
 * to an empty text, a zero or a null.
 */
#include "activities/payments/giftcards/ActivityChristmasGiftCardModel.h"

#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "airforce/core/AirforceSystem.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/specs/ResourceSpec.h"
#include "app/specs/RewardSpec.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/BuildingUtils.h"
#include "config/general/PresentationTables.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"
#include "ui/style/Amounts.h"

namespace ChristmasGiftCard {

using enum ChristmasGiftCardEnum;

namespace {

struct CardLook {
    ChristmasGiftCardEnum last;  // the last type of its range
    const char* icon;
};

// Must stay in ascending order, because Icon takes the first row whose last type isn't below the
// card's. HeroStar (7) is past Battle (5) but not past HeroRank (8), so it gets the hero picture.
constexpr CardLook cardLooks[] = {
    {Build, "ChristmasGiftCard_Build"},
    {Res, "ChristmasGiftCard_Resource"},
    {Activity, "ChristmasGiftCard_Activity"},
    {Solider, "ChristmasGiftCard_Solider"},
    {Battle, "ChristmasGiftCard_Battle"},
    {HeroRank, "ChristmasGiftCard_Hero"},
    {DesignatedAirplaneStar, "ChristmasGiftCard_Airplane"},
    {RobotWeapon, "ChristmasGiftCard_Robot"},
};

// Status effects that make training cheaper, with the resource that they save.
constexpr std::pair<GameEffect, EnumWorldResourceType> savedResources[] = {
    {GameEffect::CHRISTMAS_GIFT_CARD_WOOD, EnumWorldResourceType::Wood},
    {GameEffect::CHRISTMAS_GIFT_CARD_FOOD, EnumWorldResourceType::Food},
    {GameEffect::CHRISTMAS_GIFT_CARD_IRON, EnumWorldResourceType::Iron},
    {GameEffect::CHRISTMAS_GIFT_CARD_STONE, EnumWorldResourceType::Stone},
};

// The status effects whose time the cards show. All cards for battles share one.
constexpr int32_t trainingStatuses[] = {502859, 502860, 502861, 502862}, battleStatus = 502858;

// Reads only the first effect of the status. The text gets the minutes and then either the
// effect's value or, for cheaper training, the name of the saved resource. A Time of 1800 gives
// 30; a remainder is dropped. An unknown status, or one without effects, gives an empty text.
std::string DescribeStatus(const std::string& format, int32_t statusId, bool savesResource) {
    const auto status = StatusConfig::GetDataById(statusId);
    const auto effects = status ? ParsePairs(status->Effect) : std::vector<std::pair<int32_t, int32_t>>();
    if (effects.empty()) return "";
    const auto& [effect, value] = effects.front();
    const int32_t minutes = status->Time / 60;
    if (!savesResource) return Format(format, minutes, value);
    const auto saved =
        std::ranges::find(savedResources, GameEffect{effect}, &std::pair<GameEffect, EnumWorldResourceType>::first);
    // An effect that isn't in the table has no resource to name, so the card gets no description.
    return saved == std::end(savedResources)
               ? ""
               : Format(format, minutes, ResourceSpec::GetResourceNameByType(saved->second));
}

// The number is a card type, or 0 for the special building text: 4 gives the key
// "chris_gift_card_des4".
std::string DescriptionFormat(int32_t number) { return Lang::GetString(Format("chris_gift_card_des{0}", number)); }

// Text 0 is for a building whose last level is 30, and says so.
std::string DescribeBuilding(const Ptr<BuildingModel>& building) {
    if (!building) return "";
    const bool endsAtBaseLv = building->MaxLevel == BuildingConstDefines::ExpandBaseLv;
    return Format(DescriptionFormat(endsAtBaseLv ? 0 : static_cast<int32_t>(Build)), building->DisplayName());
}

}  // namespace

void ActivityChristmasGiftCardModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("e_id", ExchangeId).Take("para1", Para1).Take("para2", Para2).Take("type", Type);
    data.Take("startTime", StartTime).Take("endTime", EndTime).Take("r_num", LeftTime).Take("a_num", TotalTime);
    // Other cards leave here with Uuid and ItemPresenterInfo untouched, since those hold what he
    // picks himself.
    if (!NamesTarget()) return;
    Uuid = Para1;
    // Only types from 12 on get this far, so this means 12 and 13, the planes; 14 to 16 are
    // robots. Without the return above, heroes would count as planes too.
    if (Type <= DesignatedAirplaneStar)
        ItemPresenterInfo = AirplaneControl::CreateAirplaneInfo(Para1);
    else
        ItemPresenterInfo = CrazyRobot::GetRobot(Para1);
}

// Where Para1 names the target, the number has moved to Para2. Type 6 with a Para1 of "3" gives 3;
// type 12 with a Para2 of "5" gives 5.
int32_t ActivityChristmasGiftCardModel::Amount() const { return NumberOrZero(NamesTarget() ? Para2 : Para1); }

EnumWorldResourceType ActivityChristmasGiftCardModel::Resource() const {
    // Para1 is the number of a reward type here, not of a world resource, and has to be converted.
    return RewardSpec::GetWorldResTypeByRewardType(EnumRewardType{NumberOrZero(Para1)});
}

// Meant for Build and Res, whose Para1 differs: a building type for the first, a reward type for
// the second, so the first reading is overwritten for Res. Of several buildings of the type, the
// one with the highest level is taken.
Ptr<BuildingModel> ActivityChristmasGiftCardModel::Building() const {
    EnumBuildingType type{NumberOrZero(Para1)};
    if (Type == Res) type = BuildingDataProvider::ConvertWorldResToBuildingType(Resource());
    if (Type == Res && type == EnumBuildingType::_None) type = EnumBuildingType::WOOD;  // such as gold: made nowhere
    return City().getMaxLvBuildByType(type);
}

// Only a Build card can be hidden; for the others the city isn't even searched.
bool ActivityChristmasGiftCardModel::Show() const { return Type != Build || Building(); }

std::string ActivityChristmasGiftCardModel::Icon() const {
    for (const CardLook& look : cardLooks)
        if (Type <= look.last) return look.icon;
    return "";
}

std::string ActivityChristmasGiftCardModel::Name() const {
    return Lang::GetString(Format("chris_gift_card_title{0}", static_cast<int32_t>(Type)));
}

std::string ActivityChristmasGiftCardModel::Des() const {
    const bool isKnown = Type >= Build && Type <= RobotWeapon;
    // These types put two values into their text, so one parameter isn't enough.
    const bool lacksAmount = Para2.empty() && (Type == Res || NamesTarget());
    if (!isKnown || Para1.empty() || lacksAmount) return "";
    if (Type == Build) return DescribeBuilding(Building());
    const std::string format = DescriptionFormat(static_cast<int32_t>(Type));
    // Handled before the switch, so its default is left with types 3 and 6 to 11, whose text takes
    // Para1 as it stands.
    if (NamesTarget()) return ItemPresenterInfo ? Format(format, ItemPresenterInfo->Name(), Para2) : "";
    switch (Type) {
        case Res: return Format(format, AsNumber(Para2), ResourceSpec::GetResourceNameByType(Resource()));
        case Solider:
        case Battle: return DescribeStatus(format, NumberOrZero(Para1), Type == Solider);
        default: return Format(format, Para1);
    }
}

int64_t ActivityChristmasGiftCardModel::BuffTime() const {
    const GameEffectGeneralProvider& statuses = GameEffects();
    // A battle card is checked against the shared status, whatever its Para1 says. A training card
    // counts only if its status is in the list.
    const int32_t status = Type == Battle ? battleStatus : NumberOrZero(Para1);
    const bool hasTime = Type == Battle || (Type == Solider && std::ranges::count(trainingStatuses, status) > 0);
    // 0 lies before any current time, so a caller that compares it with the clock sees an effect
    // that has ended.
    return hasTime && statuses.IsActivedStatus(status) ? Truncate64(statuses.GetStatusEndTime(status)) : 0;
}

}  // namespace ChristmasGiftCard
