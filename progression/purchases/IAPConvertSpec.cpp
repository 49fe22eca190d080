/*
 * Turns the kinds and prices of packs into what views show: titles, icon names, discounts and
 * points. It keeps no state. Constant tables map a price or an enum value to points or to a
 * language key, and the functions search them from the top. The title functions share TitleOf,
 * which takes a fallback key from its caller, so a kind without a row still has a defined result.
 * Text comes from Lang at each call, so no translated string is held here.
 */
#include "progression/purchases/IAPConvertSpec.h"

#include <algorithm>

#include "app/localization/Lang.h"
#include "config/general/PresentationTables.h"
#include "engine/text/Parse.h"
#include "progression/purchases/ConfigIAPList.h"

namespace {

// The price is matched as text, so a caller must pass it spelled as in the table: "0.99" is found,
// "$0.99" and "0.990" are not.
struct PointPrice {
    std::string_view dollar;
    int32_t points;
};
// Points are the price rounded up to whole dollars, times 100: "24.99" gives 25 * 100 = 2500.
// Nothing computes this, so a new price needs a row of its own; "14.99" has none and gets 0.
constexpr PointPrice pointPrices[] = {{"0.99", 100},    {"1.99", 200},     {"2.99", 300},   {"4.99", 500},
                                      {"9.99", 1000},   {"19.99", 2000},   {"24.99", 2500}, {"49.99", 5000},
                                      {"99.99", 10000}, {"999.99", 100000}};

// A row of a title table. The text is a key for Lang, not the words shown. KEY is the enum, which
// lets one search serve all three tables.
template <class KEY>
struct Title {
    KEY value;
    std::string_view text;
};

using Page = EnumPageType;
constexpr Title<Page> pageTitles[] = {{Page::TimeLimit, "iap_limit_time"},
                                      {Page::Daily, "iap_limit_day"},
                                      {Page::Week, "iap_limit_week"},
                                      {Page::Month, "iap_limit_month"}};

using Group = EnumIapGroup;
// Group::All has no row; it gets its title from the fallback in GetIAPGroupTitle. So does a group
// that is added to the enum but not here.
constexpr Title<Group> groupTitles[] = {{Group::Other, "newcity_building_category_2_13"},  // "Other"
                                        {Group::Building, "162294"},                       // "Buildings"
                                        {Group::Hero, "163214"},                           // "Heroes"
                                        {Group::HeroCultivation, "162295"},                // "Hero Growth"
                                        {Group::Solider, "hero_armyType_define"},
                                        {Group::AirForce, "airplane_chip_text"},
                                        {Group::Battle, "128000"},                          // "Battles"
                                        {Group::Res, "121997"},                             // "Resources"
                                        {Group::Tech, "newcity_building_category_2_22"},    // "Technology"
                                        {Group::Privilege, "162296"},                       // "Privileges"
                                        {Group::WeaponDesign, "weapon_design_btn_name1"}};  // "Weapons"

using Res = EnumIAPResType;
// Several types may share a key, but a type should have one row: the search stops at the first
// match, and a second row would never be reached. Types without a row are titled "iap_title" by
// GetIapResTitle.
constexpr Title<Res> resTitles[] = {{Res::Wood, "res_package_title_wood"},
                                    {Res::Stone, "res_package_title_stone"},
                                    {Res::Iron, "res_package_title_iron"},
                                    {Res::Food, "res_package_title_food"},
                                    {Res::SkyPoint, "res_package_title_sky"},
                                    {Res::FloorUnlock, "res_package_title_floor"},
                                    {Res::HeroHonor, "res_package_title_honor"},
                                    {Res::MilitaryBoost, "res_package_title_military"},
                                    {Res::MarchSizeIncrease, "res_package_title_march"},
                                    {Res::SciencePoint1, "res_package_title_sciencepoint1"},  // "Development Packs"
                                    {Res::SciencePoint2, "res_package_title_sciencepoint2"},  // "Combat Research Packs"
                                    {Res::EquipHellfire, "res_package_title_hellfire"},
                                    {Res::AirforceLotteryCard, "package_airforce_lottery_card"},
                                    {Res::HeroReplaceRefreshCard, "package_heroreplace_card"},
                                    {Res::RTSChallengeOpenCard, "challenge_gift_1"},  // "Challenge Packs"
                                    {Res::RTSSweepCard, "challenge_gift_2"},          // "Sweep Packs"
                                    {Res::RTSChallengeBoxKey, "challenge_gift_3"},    // "Challenge Key Packs"
                                    {Res::SoldierStrengthenGift1, "packgift348"},     // "Warrior Enhancement Packs"
                                    {Res::SoldierStrengthenGift2, "packgift347"},     // "Shooter Enhancement Packs"
                                    {Res::SoldierStrengthenGift3, "packgift346"},     // "Vehicle Enhancement Packs"
                                    {Res::SoldierStrengthenGift4, "packgift345"},     // "Rider Enhancement Packs"
                                    {Res::AirforceEquipIdentifyItem, "161804"},       // "Identification Packs"
                                    {Res::AirforceEquipExchangeItem, "161805"},       // "Exchange stones"
                                    {Res::AirforceEquipStrengthenItem, "161806"},     // "Aviation Steel"
                                    {Res::ItemThanksgivingExchageTicket, "161806"},   // "Aviation Steel", too
                                    {Res::ChristmasHeroRecruit, "christmas_recruit_gift"},
                                    {Res::ChristmasSolder_1, "ChristmasSolder_gift_1"},  // "Festive Troop Packs"
                                    {Res::ChristmasSolder_2, "ChristmasSolder_gift_2"},
                                    {Res::ChristmasSolder_3, "ChristmasSolder_gift_3"},
                                    {Res::ChristmasSolder_4, "ChristmasSolder_gift_4"},
                                    {Res::AirplaneComponetGift, "tetrisAttributes_gift"},
                                    {Res::JointUpHeroGift, "JointUpHeroGift_name"},
                                    {Res::Christmas2018_Gift, "Christmas2018_Gift_name"},
                                    {Res::LordExpGift, "161426"},  // "Packs"
                                    {Res::RTSSweepTicket, "161426"},
                                    {Res::MemberExchange, "Huiyuan_5"},  // "Member Packs"
                                    {Res::MemeberExchangePopUp, "Huiyuan_5"},
                                    {Res::MemeberExchangeDiamondPopUp, "Huiyuan_5"},
                                    {Res::Christmas2019Army1, "ChristmasSolder_gift_5"},
                                    {Res::Christmas2019Army2, "ChristmasSolder_gift_6"},
                                    {Res::Christmas2019Army3, "ChristmasSolder_gift_7"},
                                    {Res::Christmas2019Army4, "ChristmasSolder_gift_8"}};

// N is deduced from the table, so rows can be added without changing a count, and the search can't
// run past the end.
template <class KEY, size_t N>
std::string TitleOf(const Title<KEY> (&titles)[N], KEY value, std::string_view otherwise) {
    const auto found = std::ranges::find(titles, value, &Title<KEY>::value);
    const std::string_view key = found == std::end(titles) ? otherwise : found->text;
    // An empty key stands for no title and is returned as such, without asking Lang.
    return key.empty() ? "" : Lang::GetString(key);
}

}  // namespace

// "4.99" finds the fourth row and returns 500. No number is parsed and no nearest price is sought.
int32_t IAPConvertSpec::GetConfigToyPointsByDollar(std::string_view dollar) {
    const auto found = std::ranges::find(pointPrices, dollar, &PointPrice::dollar);
    return found == std::end(pointPrices) ? 0 : found->points;
}

// Ask this before reading a pack's resource type as an EnumIAPResType. For these two types the
// number is an id, and a title found for it in resTitles would be meaningless.
bool IAPConvertSpec::IsResType2AirplaneId(EnumIapType type) {
    return type == EnumIapType::AirPlanet || type == EnumIapType::AirPlanetReform;
}

// The discount is the share of the price still to be paid, in tenths, and the result is the share
// saved. It's read as a float to allow halves: "8.5" gives 100 - 85, so "15%". A discount of 0
// gives "100%".
std::string IAPConvertSpec::CovertToDisplayDiscount(const std::string& discount) {
    return NumberText(100 - NumberOrZero<float>(discount) * 10) + "%";
}

std::string IAPConvertSpec::GetIAPPageTitle(EnumPageType pageType) { return TitleOf(pageTitles, pageType, ""); }
std::string IAPConvertSpec::GetIAPGroupTitle(EnumIapGroup group) {
    return TitleOf(groupTitles, group, "108522");  // "All"
}

// The zeros are a fixed part of the name and not padding: index 3 gives "gift0003", index 12 gives
// "gift00012".
std::string IAPIconSpce::GetGoldIcon(std::string_view dollar) {
    return Format("gift000{0}", ConfigIAPList::GetIapCategoryIndex(dollar));
}

// The formatted text is only the key; Icon_CnConfig maps it to the sprite's name. The result is
// copied into a string that the caller owns.
std::string IAPIconSpce::GetStampIcon(EnumIconStamp stamp) {
    return std::string(Icon_CnConfig::GetSpriteName(Format("icon_iap_{0}", stamp)));
}

// Only packs of the group Res are titled by their resource; for the others resourceType is
// ignored. The content type isn't passed on, so GetIapResTitle works with its default.
std::string IapPkgNameSpec::GetIapTitle(EnumIapGroup group, EnumIAPResType resourceType) {
    return group == EnumIapGroup::Res ? GetIapResTitle(resourceType) : Lang::GetString("iap_title");
}

// EquipHellfire is the one type with two titles. Its row in resTitles is used for SetAsideTitle
// alone; with any other content type the function returns before the table is searched.
std::string IapPkgNameSpec::GetIapResTitle(EnumIAPResType resourceType, EnumPackageListViewContentType contentType) {
    if (resourceType == Res::EquipHellfire && contentType != EnumPackageListViewContentType::SetAsideTitle)
        return Lang::GetString("RefitCenter_name");
    return TitleOf(resTitles, resourceType, "iap_title");
}
