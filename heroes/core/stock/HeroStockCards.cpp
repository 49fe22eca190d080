/*
 * Fills in the cards that show materials, experience, rank and pieces: their ids, texts, icons and
 * colours, and what they are worth. A material's card takes its data from the catalogue, the
 * experience and rank cards from rows of HeroConfig, and a piece from the hero it belongs to. The
 * constructors settle identity and look, while values that depend on effects or on the player's
 * stock are worked out at each call through HeroSources. Cards made here for rewards start apart
 * from the stock; the managers book the counts.
 */
#include "heroes/core/stock/HeroStockCards.h"

#include "city/items/ItemSpec.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/rules/HeroIconSpec.h"
#include "heroes/core/rules/HeroRankSpec.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/core/stock/HeroMaterialMgr.h"

namespace {

using MaterialType = HeroMaterialConfig::EnumMaterialType;

// How the cards of each type of series look.
constexpr struct {
    // The place in the table is the value of the material's type, from the stones at 0 to
    // diplomacy at 5. The types of experience and rank cards lie beyond its end, so it must be
    // asked with a catalogue material's type.
    const char *glow, *heroes;
} seriesLooks[] = {
    {"", ""},
    {"ani_Red", "newcity_building_category_2_31"},     // "Military"
    {"ani_Golden", "reslevel_name_4"},                 // "Defence"
    {"ani_Blue", "newcity_building_category_2_24"},    // "Logistics"
    {"ani_Violet", "newcity_building_category_2_22"},  // "Technology"
    {"ani_Green", "reslevel_name_5"},                  // "Combat"
};

const HeroMaterialConfig::Material& MaterialNamed(const std::string& idKey) {
    // Catalogue keys contain letters, so a text that reads as a number can only be an item's id:
    // "114" gives courage_medal.
    const std::optional<int32_t> itemId = ParseNumber<int32_t>(idKey);
    return itemId ? HeroMaterialConfig::FindByItemId(*itemId) : HeroMaterialConfig::Find(idKey);
}

void SetUpCard(AbsHeroMaterialCardInfo& card, int32_t specId, EnumItemPresenterCategory category, MaterialType type) {
    card.Id = specId;
    // HeroMaterialMgr files the card under this text and finds it again by it when the server
    // sends the number.
    card.IdKey = std::to_string(specId);
    card.Type = type;
    card.Category = category;
    card.RewardType = EnumRewardType::R_HEROBOX;
    if (!card.IsEmpty()) card.SetIcon(card.IdKey);
}

std::string NameOfCard(int32_t specId) { return Lang::GetString(Format("HeroName_{0}", specId)); }
HeroMaterialMgr& HeroMaterials() { return HeroSources::Heroes().HeroMaterialManager; }

}  // namespace

// ---- materials ----

HeroMaterialCardInfo::HeroMaterialCardInfo(const std::string& idKey) : Config(MaterialNamed(idKey)) {
    // Config refers to an entry of the static catalogue or to the shared empty one, so it can be
    // read without a test, even on a card made without a key.
    Category = EnumItemPresenterCategory::HeroMaterialCard;
    RewardType = EnumRewardType::R_HERO_MATERIAL;
    // A card made from an item's id takes on the key here, because the stock, the rates and the
    // name are looked up by key. A text that is no material stays as it was given.
    IdKey = Config.Key.empty() ? idKey : Config.Key;
    // With the level, the type gives the number below: courage_medal has type 1 and level 3, so
    // 1000 * 2 + 3 - 1 = 2002.
    Type = Config.Type;
    // 1000 and 1001, 2000 to 2005 ...: the card's own number, not its item's.
    if (!idKey.empty()) Id = 1000 * (static_cast<int32_t>(Type) + 1) + Config.Level - 1;
    mColor = static_cast<int32_t>(Config.Color);
    SetIcon(Config.Icon);
}

// The key of a material is also the key of its name in the language tables.
std::string HeroMaterialCardInfo::Name() const { return IdKey.empty() ? "" : Lang::GetString(IdKey); }
std::string HeroMaterialCardInfo::ColorStr() const { return ItemSpec::GetItemQualityBg(mColor); }
const char* HeroMaterialCardInfo::ParticleEffectName() const {
    return seriesLooks[static_cast<size_t>(Config.Type)].glow;
}

std::string HeroMaterialCardInfo::Desc() const {
    // "Raises the stars of any hero."
    if (Config.Type == MaterialType::Type_TongYong) return Lang::GetString("material_title_info1");
    // The name of the type of hero is itself a language key, so it is translated first and then
    // put into the sentence.
    return Lang::GetString("material_title_info2",  // "Raises the stars of {0} {0:hero|heroes}."
                           Lang::GetString(seriesLooks[static_cast<size_t>(Config.Type)].heroes));
}

int32_t HeroMaterialCardInfo::GetComposeRate() const { return HeroMaterials().GetComposeRate(IdKey); }
// The rate belongs to the lower material. For courage_medal, at level 3, that is
// rare_courage_pendant at level 2, so rate23 applies, while GetComposeRate above answers rate34.
// The lowest of a series has no lower one and gets 0.
int32_t HeroMaterialCardInfo::GetConsumeLowerCount2Me() const { return HeroMaterials().GetComposeRate(Config.Lower); }
int32_t HeroMaterialCardInfo::GetComposedCountByLower() const {
    return HeroMaterials().GetComposed2HightMaterialCount(Config.Lower);
}

int32_t HeroMaterialCardInfo::Exp() const {
    // Looked up by key, not by item id; a material without a row is worth 0.
    const auto row = MaterialConfig::LastBy<&MaterialConfigLine::Name>(std::string_view(IdKey));
    return row ? row->Points : 0;
}

int32_t HeroMaterialCardInfo::GetEffectedMaterialExp() const {
    return HeroSources::Effected(AttributeType::OFFICER_GLORY_MATERIAL_EXP_IMPROVE, Exp());
}

// ---- cards of experience ----

HeroExpCardInfo::HeroExpCardInfo(int32_t specId) {
    // The tests go upwards and a later one overrides an earlier one, so their order matters: 9000
    // to 9004 are normal, 9005 and 9006 exclusive, 9007 and 9008 super.
    MaterialType type = MaterialType::Type_HeroExp;
    if (specId >= FirstExclusiveId) type = MaterialType::Type_ExclusiveHeroExp;
    if (specId >= SuperExpUpTo60_ID) type = MaterialType::Type_SuperHeroExp;
    SetUpCard(*this, specId, EnumItemPresenterCategory::HeroExpCard, type);
    const auto row = HeroConfig::GetDataById(specId);
    // Without a row both values stay 0, but the type, id and icon are already set.
    if (!row) return;
    ToExp = row->Exp;
    Exclusive_Hero_star = row->Hero_Star;
}

std::string HeroExpCardInfo::Name() const { return NameOfCard(Id); }

std::string HeroExpCardInfo::Desc() const {
    // "Raises a hero to level 60 at once.", "Raises a hero to level 80 at once."
    if (IsSuperCard())
        return Lang::GetString(Id == SuperExpUpTo60_ID ? "material_title_info7" : "material_title_info8");
    // "Raises a four-star hero by one level.", "Raises a five-star hero by one level."
    if (IsExclusiveCard())
        return Lang::GetString(Exclusive_Hero_star == 4 ? "material_title_info5_2" : "material_title_info6_2");
    // This is the plain value of the card, without the effects that GetExpValue adds.
    return Lang::GetString("material_title_info3_2", ToExp);  // "Gives a hero {0:N0} experience."
}

std::string HeroExpCardInfo::ColorStr() const {
    // Normal cards name no background. Of the others, 9005 gets tool_4, 9006 and 9007 get tool_5,
    // and 9008 gets tool_6.
    if (IsNormal()) return "";
    if (Id == FirstExclusiveId) return "tool_4";
    return Id == SuperExpUpTo80_ID ? "tool_6" : "tool_5";
}

int32_t HeroExpCardInfo::GetExpValue(const HeroCardInfo& mainHero, int32_t count) const {
    // The effects are applied to a single card's value, and the result is multiplied by the count.
    if (IsNormal()) return count * HeroSources::Effected(AttributeType::HeroExpCardValue, ToExp);
    // The count plays no part: one super card already covers the whole way to level 60 or 80.
    if (IsSuperCard()) return mainHero.GetNeedExpToLevel(GetUpgrade2LvBySuperExpCard(Id));
    if (count == 1) return mainHero.NextLvExp - mainHero.CurExp();  // even when the star allows no higher level
    // One level for each card, but not beyond what the star allows: at level 48 with a limit of
    // 50, five cards are worth the way to 50, not to 53.
    return mainHero.GetNeedExpToLevel(std::min(mainHero.Level() + count, mainHero.Config.GetMaxLevelWithCurStar()));
}

// ---- cards of rank ----

HeroRankCardInfo::HeroRankCardInfo(int32_t specId) {
    SetUpCard(*this, specId, EnumItemPresenterCategory::HeroRankCard, MaterialType::Type_HeroRankExp);
    if (const auto row = HeroConfig::GetDataById(specId)) Exp = row->Exp;
}

std::string HeroRankCardInfo::Name() const { return NameOfCard(Id); }
// "Gives a hero {0:N0} rank experience."
std::string HeroRankCardInfo::Desc() const { return Lang::GetString("material_title_info4_2", Exp); }

double HeroRankCardInfo::GetRankExpValue() const {
    // The factor is chosen by the card's id. The result stays a double, so fractions aren't lost
    // before the caller adds up cards.
    return HeroSources::Effected<double>(AttributeType::HeroRankExpCardValue, Exp) * HeroRankSpec::GetRankUseFactor(Id);
}

// ---- pieces ----

HeroPieceCardInfo::HeroPieceCardInfo(std::string uuid, int32_t pieceId, int64_t count)
    : UUID(std::move(uuid)), HeroSpecId(HeroSpec::GetHeroSpecIdByPieceId(pieceId)), Config(HeroSpecId) {
    // Config is built from HeroSpecId, so HeroSpecId must stay declared before it in the class;
    // members are initialised in that order, whatever the list above says.
    Id = pieceId;
    Category = EnumItemPresenterCategory::HeroPiece;
    RewardType = EnumRewardType::R_HEROPIECE;
    Count.SetValue(count);
    // An empty card has no hero from whom colour and icon could be taken.
    if (IsEmpty()) return;
    mColor = HeroIconSpec::GetItemColor(Config.Q());
    SetIcon(std::to_string(HeroSpecId));
}

Ref<HeroPieceCardInfo> HeroPieceCardInfo::Parse(const SFSObject& data) {
    // Reads two forms: a stack with "partId" and its total in "count", or a reward with "id" and
    // its gain in "num". The card doesn't tell which it was, so a caller who needs to know must
    // look for "count" himself, as HeroPieceMgr does.
    return Make<HeroPieceCardInfo>(data.EnsureGetUtfString("uuid"),
                                   data.EnsureGetUtfStringAsInt(data.ContainsKey("partId") ? "partId" : "id", 0),
                                   data.EnsureGetInt(data.ContainsKey("count") ? "count" : "num"));
}

std::string HeroPieceCardInfo::Name() const {
    return Format("{0} ({1})", Lang::GetString("hero_piece"), Config.GetName());
}

Vector3 HeroPieceCardInfo::GetHeadRect() const {
    // Pieces show the hero's ordinary picture, so the frame for the five-star one isn't used.
    return Config.IsUnknow ? HeroConst::DefaultHeroHeadRect
                           : HeroIconSpec::GetHeadRect(HeroSpecId, /*isUsing5Star=*/false);
}

float HeroPieceCardInfo::GetRankExpValue() const {
    // The worth of one piece; Count isn't multiplied in.
    return HeroRankSpec::GetRankUseFactor(HeroSpecId) * static_cast<float>(Config.MainConfig->Pieces_Exp);
}
