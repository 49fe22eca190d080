#include "social/mail/MailContents.h"

#include <algorithm>
#include <optional>

#include "activities/alliances/toysoldierhq/ActivityToySoldierHq.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "app/platform/PublishHelper.h"
#include "app/specs/ResourceSpec.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/troops/ArmyController.h"
#include "config/combat/HeroSkillTables.h"
#include "config/combat/MonsterTables.h"
#include "config/combat/PlaneTables.h"
#include "config/general/GoodsTables.h"
#include "config/types/GameEffect.h"
#include "engine/text/Parse.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/legal/JapanLanguage.h"
#include "login/legal/JpLawSystem.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"

namespace Mail {

namespace {

using Parts = std::vector<std::string>;  // the first is the key

Parts PartsOf(std::string_view text, char separator = '|') {
    const std::vector<std::string_view> pieces = Split(text, separator);
    return {pieces.begin(), pieces.end()};
}

template <size_t... I>
std::string Fill(const std::string& format, const Parts& arguments, std::index_sequence<I...>) {
    return Format(format, arguments[I]...);
}
// Formats with all arguments; no text has more than MOST placeholders.
template <size_t MOST = 12>
std::string FormatAll(const std::string& format, const Parts& arguments) {
    if constexpr (MOST > 0)
        if (arguments.size() < MOST) return FormatAll<MOST - 1>(format, arguments);
    return Fill(format, arguments, std::make_index_sequence<MOST>());
}

// ---- kinds of arguments ----

// Each writes one part as the text shows it. If it returns nothing, the whole text stays empty.
using Written = std::optional<std::string>;
using Writer = Written (*)(const std::string& part);

int32_t Number(const std::string& part) { return TypeExtension::ToInt(part); }
int64_t Seconds(const std::string& part) { return TypeExtension::ToLong(part) / 1000; }  // it has milliseconds

Written AsIs(const std::string& part) { return AsTyped(part); }  // it may be a name
Written TextOf(const std::string& part) { return Lang::GetString(part); }
Written Date(const std::string& part) {
    return TimeHelper::GetGameSampleTimeString(static_cast<double>(Seconds(part)));
}
Written LocalDate(const std::string& part) {
    const int64_t local = TimeHelper::Utc2LocalTimeByDaylightOffset(Seconds(part));
    return TimeHelper::GetGameSampleTimeString(static_cast<double>(local));
}
Written DateWithSeconds(const std::string& part) {
    if (!ParseNumber<int64_t>(part)) return {};
    return TimeHelper::GetGameSampleTimeHHMMSSString(static_cast<double>(Seconds(part)));
}
Written Duration(const std::string& part) {
    return TimeHelper::GetTimeStringBySeconds(static_cast<int32_t>(Seconds(part)));
}
std::string PlaceText(int32_t locationId) {
    return WorldMapSpec::GetFormattedLocation(locationId, 0, WorldMapSpec::EnumLocationFormat::Bracket);
}
Written Place(const std::string& part) { return PlaceText(Number(part)); }
Written PlaceWithoutBrackets(const std::string& part) {
    std::string text = PlaceText(Number(part));
    std::erase_if(text, [](char c) { return c == '[' || c == ']'; });
    return text;
}
std::string RomanLevel(const std::string& part, int32_t highest) {
    const int32_t level = Number(part);
    return level >= 1 && level <= highest ? ArmyController::GetArmyLevelRomanString(level) : part;
}
Written TroopLevel(const std::string& part) { return RomanLevel(part, /*highest=*/29); }
Written BuildClass(const std::string& part) {
    const std::string numeral = RomanLevel(part, /*highest=*/6);
    return numeral == part ? part : Lang::GetString("activity_build_class", numeral);
}
Written LargeMonsterLevel(const std::string& part) {
    const auto row = Largemoster_MapmailConfig::GetDataById(Number(part));
    if (!row) return part;
    // "a level {0} parcel goblin"
    return Lang::GetString(row->Monster == "christmas_goblin" ? "assemble_Lv2" : "assemble_Lv", row->Level);
}
Written ToySoldierName(const std::string& part) {
    return ToySoldierHq::ActivityToySoldierHq::GetNames(Number(part) - 1);
}
Written ToySoldierLevel(const std::string& part) {
    return ToySoldierHq::ActivityToySoldierHq::GetLevels(Number(part) - 1);
}
Written HeroName(const std::string& part) { return Lang::GetString("HeroName_" + part); }
Written SmallThrone(const std::string& part) { return Lang::GetString("small_throne_name_" + part); }
Written RankName(const std::string& part) { return Lang::GetString("newrank_rankName" + part); }
Written Chapter(const std::string& part) {
    const int32_t number = Number(part);
    return number >= 1 && number <= 5 ? Lang::GetString(164245 + number) : "";  // "the first chapter"
}
Written AllianceBoss(const std::string& part) {
    const auto boss = Alliance_Big_BossConfig::GetDataById(Number(part));
    if (!boss) return {};
    const auto monster = Alliance_Big_Boss_MonsterConfig::GetDataById(boss->Monsterid);
    return monster ? "Lv." + std::to_string(monster->Level) + Lang::GetString(monster->Name) : "";
}
Written Goods(const std::string& part) {
    const auto id = ParseNumber<int32_t>(part);
    if (!id) return {};
    const auto row = GoodsConfig::GetDataById(*id);
    return Lang::GetString(row ? row->Name : "item_not_fond");
}
Written Resource(const std::string& part) {
    return ResourceSpec::GetResourceNameByType(static_cast<EnumWorldResourceType>(Number(part)));
}

// ---- mails with such arguments. In all other mails, the parts are used as they are ----

struct Argument {
    Writer Write;
    size_t Part;  // its place among the parts; the key is at 0
};
struct Rule {
    size_t Count;  // the mail has so many parts, with the key
    std::vector<std::string_view> Keys;
    std::vector<Argument> Arguments;
    const char* Title = nullptr;  // replaces the mail's title, formatted with the first part
};

// Live servers may send all of these, ours sends only some.
const std::vector<Rule>& Rules() {
    static const std::vector<Rule> rules{
        {2, {"105719"}, {{&Date, 1}}},                             // "Your shield ends on {0}."
        {2, {"new_year_wish19"}, {{&Place, 1}}},                   // "A wishing box has appeared at {0}."
        {2, {"163619", "account_bind_mail_des"}, {{&TextOf, 1}}},  // "Your account was bound to {0}."
        {2, {"164468"}, {{&BuildClass, 1}}},                       // "Your fortress is now {0}."
        {2, {"137576"}, {{&LargeMonsterLevel, 1}}},                // "Your rally has defeated {0}. Here is your share."
        {2, {"133059"}, {{&TroopLevel, 1}}},                       // "Your troops of level {0} have returned from..."
        {2, {"toy_soldier_hq17"}, {{&ToySoldierName, 1}, {&ToySoldierLevel, 1}}},  // "Your alliance has taken {0}..."
        {3, {"ranking05"}, {{&HeroName, 1}, {&AsIs, 2}}},         // "{0} is number {1} of the ranking of heroes."
        {3, {"rank_mail_place"}, {{&TextOf, 1}, {&AsIs, 2}}},     // "You were number {1} in this ranking: {0}"
        {3, {"new_goods_201815"}, {{&AsIs, 1}, {&Duration, 2}}},  // "The shield of {0} lasts another {1}."
        {3, {"161880"}, {{&Place, 1}, {&SmallThrone, 2}}},        // "Your alliance has taken {1} at {0}."
        {3, {"newrank_mail_desc1", "newrank_mail_desc3"}, {{&AsIs, 1}, {&RankName, 2}}},
        {3, {"season_pvp_56"}, {{&AsIs, 1}, {&Date, 2}}},  // "{0} has signed up for the arena. It begins on {1}."
        {3,
         {"season_pvp_58", "season_pvp_60", "season_pvp_90", "season_pvp_91", "season_pvp_98", "season_pvp_99"},
         {{&Date, 1}, {&AsIs, 2}}},
        {3, {"strongest_country_28"}, {{&LocalDate, 1}, {&AsIs, 2}}},  // "The National War begins on {0}. Your..."
        {4, {"164254", "164254_duderuri"}, {{&AsIs, 1}, {&Chapter, 2}, {&AsIs, 3}}},    // "{0} has finished {1} of..."
        {4, {"119300"}, {{&AllianceBoss, 1}, {&PlaceWithoutBrackets, 2}, {&AsIs, 3}}},  // "Your alliance has fought..."
        {4, {"165414"}, {{&TextOf, 1}, {&AsIs, 2}, {&DateWithSeconds, 3}}},  // "{0}: {1} has reported at {2}."
        {4, {"mail_sticker_desc_christmas2020", "166298"}, {{&AsIs, 1}, {&AsIs, 2}, {&Goods, 3}}},
        {5, {"119300"}, {{&AllianceBoss, 1}, {&PlaceWithoutBrackets, 2}, {&AsIs, 3}}},  // the last part isn't shown
        // "A boss of level {0} was defeated by {1}...", "Level {0} boss defeated"
        {5, {"119303"}, {{&AsIs, 1}, {&AsIs, 2}, {&AsIs, 3}, {&AsIs, 1}, {&AsIs, 4}}, "119302"},
        // "{0} fell to {1}. You did {2:N0} damage and...", "{0} was defeated"
        {5, {"119305"}, {{&AsIs, 1}, {&AsIs, 2}, {&AsIs, 3}, {&AsIs, 4}}, "119304"},
        {5, {"new_goods_201824"}, {{&AsIs, 1}, {&AsIs, 2}, {&Resource, 3}, {&AsIs, 4}}},  // "{0} has {1} {2} and..."
        {5,
         {"season_pvp_92", "season_pvp_93", "season_pvp_94", "season_pvp_95", "season_pvp_96", "season_pvp_97"},
         {{&AsIs, 1}, {&AsIs, 2}, {&Date, 3}, {&AsIs, 4}}},
        {6, {"165596"}, {{&Date, 1}, {&Goods, 2}, {&AsIs, 3}, {&AsIs, 4}, {&AsIs, 5}}},  // "On {0} {2} bought your..."
    };
    return rules;
}

std::string ContentsByRule(MailInfoModel& mail, const Parts& parts) {
    const std::string format = Lang::GetString(parts[0]);
    const auto fits = [&](const Rule& rule) {
        return rule.Count == parts.size() && std::ranges::find(rule.Keys, parts[0]) != rule.Keys.end();
    };
    const auto rule = std::ranges::find_if(Rules(), fits);
    Parts arguments;
    if (rule == Rules().end()) {
        for (size_t i = 1; i < parts.size(); ++i) arguments.push_back(*AsIs(parts[i]));
        return FormatAll(format, arguments);
    }
    for (const Argument& argument : rule->Arguments) {
        const Written written = argument.Write(parts[argument.Part]);
        if (!written) return "";
        arguments.push_back(*written);
    }
    if (rule->Title) mail.Title = Lang::GetString(rule->Title, AsTyped(parts[1]));
    return FormatAll(format, arguments);
}

// ---- mails whose text needs more than their parts ----

std::string ContentsOfKeyAlone(const MailInfoModel& mail) {
    const std::string text = Lang::Find(mail.ContentsId);
    if (text.empty() && mail.TitleId == "105783") return Lang::GetString("105783_unknown");  // "An item that..."
    constexpr std::string_view namesReward = "165407";  // a title: the text below it has a place for what he gets
    if (mail.TitleId != namesReward) return text;
    return Format(text, mail.ListReward.empty() ? "" : mail.ListReward.front()->Name());
}

// An alliance's building was attacked. The parts are its name (some mails lack it), the attacker, the place, the key
// of the title, and the building's level.
std::string AttackContents(MailInfoModel& mail, const Parts& parts) {
    const bool named = parts.size() == 6;
    const std::string& level = parts.back();
    const std::string building =
        named && !parts[1].empty() ? AsTyped(parts[1]) : Lang::GetString(Lang::FortressOf, level);
    const size_t first = named ? 2 : 1;
    mail.Title = Lang::GetString(parts[first + 2], building);
    return Lang::GetString(parts[0], building, *AsIs(parts[first]), *Place(parts[first + 1]), building);
}

// Something was bought or sold: the parts are its id, its kind, how many, the other player and the price.
std::string TradeContents(const Parts& parts) {
    const int32_t id = Number(parts[1]);
    const auto kind = static_cast<EnumRewardType>(Number(parts[2]));
    std::string name;
    if (kind == EnumRewardType::R_AirforceEquip) {
        if (const auto row = Air_Force_Equip_2Config::GetDataById(id)) name = Lang::GetString(row->Name);
    } else if (kind == EnumRewardType::R_GOODS) {
        if (const Ptr<ItemInfo> item = Bag().EnsureGetItemById(id)) name = item->Name();
    }
    return Lang::GetString(parts[0], Number(parts[3]), name, *AsIs(parts[4]), parts[5]);
}

// The text itself may have brackets around a place, which brings its own.
std::string WithSingleBrackets(const std::string& text) { return Replaced(Replaced(text, "[[", "["), "]]", "]"); }

std::string ContentsWithParts(MailInfoModel& mail, const Parts& parts) {
    const std::string& key = parts[0];
    const size_t count = parts.size();
    // "{0} is under attack by {1} at {2}. Help..."
    if (key == "115336" && (count == 5 || count == 6)) return AttackContents(mail, parts);
    if ((key == "mail_get_desc" || key == "mail_sold_desc") && count == 6) return TradeContents(parts);
    if (key == "165053" && count == 2) return Lang::GetString(key);  // "The war of the alliances begins soon..."
    // "level {0}"
    if (count == 3 && parts[1] == "133019") return Lang::GetString(key, Lang::GetString(133019, *TroopLevel(parts[2])));
    // "The flowers at {0} have bloomed and brought you {1:N0}..."
    if (key == "valentine_flower3" && count == 3) return Lang::GetString(key, PlaceText(mail.PointId), parts[2]);
    const std::string text = ContentsByRule(mail, parts);
    return key == "161880" ? WithSingleBrackets(text) : text;
}

// ---- posts of the kingdom: text@post@effect,value;effect,value ----

// The key of its text; none: such mails don't mention it.
const char* OfficeEffectKey(GameEffect effect) {
    switch (effect) {
        case GameEffect::ATK_PERCENT:
        case GameEffect::ATK_ADD: return "110054";  // "Attack {0}%"
        case GameEffect::DEF_PERCENT:
        case GameEffect::DEFEND_ADD: return "110055";                  // "Defence {0}%"
        case GameEffect::COMMAND_EFFECT: return "110056";              // "March size {0}"
        case GameEffect::WORLD_MARCH_SPEED: return "110057";           // "Marching speed {0}%"
        case GameEffect::WOOD_OUTPUT: return "110058";                 // "Wood output {0}%"
        case GameEffect::BUILDING_SPD: return "110059";                // "Construction speed {0}%"
        case GameEffect::FORCE_PRODUCT_SPEED_EFFECT: return "110060";  // "Training speed {0}%"
        case GameEffect::SCIENCE_RESEARCH: return "110061";            // "Research speed {0}%"
        case GameEffect::ARMY_FOOD_COST: return "110062";              // "Food upkeep {0}%"
        case GameEffect::RESOURCE_PROTECT: return "110063";            // "Protected resources {0}%"
        default: return nullptr;
    }
}

// A positive value gets a plus. isInverted: the value is a saving, and is shown with the opposite sign.
std::string WithSign(const std::string& value, bool isInverted) {
    const bool isNegative = value.find('-') != value.npos;
    if (!isInverted) return isNegative ? value : "+" + value;
    return isNegative ? "+" + value.substr(1) : "-" + value;
}

std::string OfficeEffects(const std::string& list) {
    std::string text;
    const Parts pairs = PartsOf(list, ';');
    for (size_t i = 0; i < pairs.size(); ++i) {
        const Parts pair = PartsOf(pairs[i], ',');
        if (pair.size() != 2) continue;
        const auto effect = static_cast<GameEffect>(Number(pair[0]));
        const char* key = OfficeEffectKey(effect);
        if (!key) continue;
        text += "\n" + Lang::GetString(key, WithSign(pair[1], /*isInverted=*/effect == GameEffect::ARMY_FOOD_COST));
        if (i + 1 == pairs.size()) text += "\n";
    }
    return text;
}

void GenOfficeContents(MailInfoModel& mail, const Parts& parts) {
    const auto id = ParseNumber<int32_t>(parts[1]);
    if (const auto office = id ? OfficeConfig::GetDataById(*id) : nullptr)
        mail.Contents = Lang::GetString(parts[0], Lang::GetString(office->Name), OfficeEffects(parts[2]));
}

// ---- purchases. What he has bought is among the rewards; if it is a card, the third part names it ----

// With the price. The text of a product without one stays as it came.
std::string JapanesePurchaseRecord(const MailInfoModel& mail, const Parts& parts) {
    const int32_t yen = Systems().JpLaw()->GetJpYuanByProductId(parts[1]);
    if (yen == 0) return mail.Contents;
    if (!mail.ListReward.empty()) return Format(JapanLanguage::purchase_record_mail_des_JP, yen);
    const std::string card = parts.size() >= 3 ? Lang::GetString(parts[2]) : "";
    return Format(JapanLanguage::purchase_record_mail_des_mcard_JP, yen, card);
}

std::string PurchaseRecord(const MailInfoModel& mail, const Parts& parts) {
    if (PublishHelper::IsJapanChannel() && LocalizationService::Instance().CurrentLanguageAbbr() == "ja")
        return JapanesePurchaseRecord(mail, parts);
    const bool isCard = mail.ListReward.empty() && parts.size() >= 3;
    return isCard ? Lang::GetString("purchase_record_mail_des_mcard", Lang::GetString(parts[2]))
                  : Lang::GetString("purchase_record_mail_des");
}

std::string ColouredContents(const Parts& parts) {
    static constexpr const char* colours[] = {"ffA22200", "ff865200", "ff0D6B1A", "ff008082"};
    Parts arguments;
    for (size_t i = 0; i < std::size(colours); ++i)
        arguments.push_back(i + 1 < parts.size() ? Format("[color={0}]{1}[/color]", colours[i], *AsIs(parts[i + 1]))
                                                 : "");
    return FormatAll(Lang::GetString(parts[0]), arguments);
}

std::string ContentsOf(MailInfoModel& mail, const Parts& parts) {
    if (mail.ChannelId == EnumMailChannelID::CHANNELID_PAY_HISTORY)
        return parts.size() >= 2 ? PurchaseRecord(mail, parts) : mail.Contents;
    // This one names the boss: RefreshTextOfType has made it.
    if (mail.Type == EnumMailType::MAIL_HEROCOME_REWARD && (parts.size() == 2 || parts.size() == 3))
        return mail.ShowContent;
    return parts.size() == 1 ? ContentsOfKeyAlone(mail) : ContentsWithParts(mail, parts);
}

}  // namespace

void RefreshKeyedContents(MailInfoModel& mail) {
    const Parts parts = PartsOf(mail.ContentsId), officeParts = PartsOf(mail.ContentsId, '@');
    if (parts.empty()) return;
    if (parts.size() == 1 && officeParts.size() == 3) return GenOfficeContents(mail, officeParts);
    if (parts[0] == "138086" || parts[0] == "138068") {  // "{0} has challenged {1}...", "{0} has honoured {1} with..."
        if (mail.CkfContents.empty()) mail.CkfContents = mail.Contents;
        mail.Contents = ColouredContents(parts);
        return;
    }
    mail.Contents = ContentsOf(mail, parts);
    mail.CellTitle = WorldMapSpec::GetFormattedPlayerNameFlat(mail.Abbr, mail.FromName);
    mail.CellDesc = mail.Contents;
}

}  // namespace Mail
