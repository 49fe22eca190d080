/*
 * Keeps one decoration's record in step with the server, tells how it looks and what its table row
 * grants or costs, and works out what feeding a skin would bring. ParseFrom merges into a live
 * record, so the row's values serve until the server names others. The methods that read the row's
 * lists need Config, while those for names and pictures give an empty text without it. Materials
 * are gathered by AddIfInBag, narrowed by ChosenOf and weighed by DecoLevelUpPreview, which
 * changes none of them.
 */
#include "player/decorations/PersonalDecoInfo.h"

#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "city/items/ItemModel.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/general/PresentationTables.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"

namespace {
// This badge has writing on it.
bool IsInJapanese(int32_t id) { return id == 5021 && LocalizationService::Instance().IsJapanese(); }
}  // namespace

PersonalDecoInfo::PersonalDecoInfo(Ptr<const IndividuationConfigLine> config) : Config(config) {
    if (!config) return;
    Id = CId = config->Id;
    Type = config->Type;
}

void PersonalDecoInfo::ParseFrom(const SFSObject& data) {
    data.Take("dress", Active);
    if (data.ContainsKey("due")) DueTimeSeconds = Truncate64(data.EnsureGetDouble("due") / 1000);
    data.Take("level", Level).Take("c_id", CId);
    if (CId == 0) CId = Id;  // the id that it has so far, not the one that is read below
    if (data.ContainsKey("id")) Id = data.EnsureGetUtfStringAsInt("id", 0);
    const EnumPersonalCategory type{data.EnsureGetInt("type")};
    if (data.ContainsKey("type") && IsNamed(type)) Type = type;
    data.Take("exp", Exp);
}

// For "forever" the server sends the latest time that it can write, as a double: it isn't exact.
bool PersonalDecoInfo::IsForever() const {
    // The largest int64 becomes 2 to the 63rd as a double, and a thousandth of that rounds to
    // 9223372036854776, one above never. Hence the few seconds on either side.
    constexpr int64_t never = std::numeric_limits<int64_t>::max() / 1000;
    return DueTimeSeconds > never - 5 && DueTimeSeconds < never + 5;
}

// The record stays in its list and keeps its level and due time, so whoever holds it just sees
// both flags fall.
void PersonalDecoInfo::RunOut() {
    Have.SetValue(false);
    Active.SetValue(false);
}

std::string PersonalDecoInfo::DisplayPicName() const {
    if (IsInJapanese(Id)) return "icon_cityeffect_5021_jp";
    return Config ? std::string(Config->Pic) : "";
}

std::string PersonalDecoInfo::DisplayCcbName() const { return Config ? GetBadgeEffectNameFromConfigId(*Config) : ""; }

std::string PersonalDecoInfo::GetBadgeEffectNameFromConfigId(const IndividuationConfigLine& config) {
    return IsInJapanese(config.Id) ? "E_huizhang_5021_jp" : std::string(config.Ccb);
}

std::string PersonalDecoInfo::DisplayName() const { return Config ? Lang::GetString(Config->Name) : ""; }

std::string PersonalDecoInfo::ToString() const {
    return Format("{0} : {1},  Type : {2},  Order : {3},  Active : {4}", DisplayName(), Id, EnumText(Type),
                  Config ? std::to_string(Config->Order) : "", Active.Value());
}

PersonalDecoInfo::Pairs PersonalDecoInfo::Effects() const {
    const auto status = StatusConfig::GetDataById(Config->Statusid);
    return status ? ParsePairs(status->Effect) : Pairs();
}

PersonalDecoInfo::Pairs PersonalDecoInfo::NeededItems() const { return ParsePairs(Config->Items, ',', '*'); }

std::optional<PersonalDecoInfo::ColorSkin> PersonalDecoInfo::GetColorSkin() const {
    // The text "3010;5" gives variant 3010 from level 5; a lone "3010" asks for level 0.
    const std::vector<int32_t> numbers = ParseNumbers(Config->Colorful_Skin, ';');
    if (numbers.empty()) return {};
    return ColorSkin{numbers[0], numbers.size() > 1 ? numbers[1] : 0};
}

// Grows by a fixed share of the base for each level above 1: base 20 at rate 10 gives 24 at level
// 3. Level 0 counts as 1.
float PersonalDecoInfo::EffectValueAt(int32_t level, int32_t baseValue) const {
    const auto base = static_cast<float>(baseValue);
    return base + static_cast<float>(std::max(level, 1) - 1) * base * static_cast<float>(Config->Add_Effect_Rate) / 100;
}

IndividuationLevelUpNodeMaterialModel::IndividuationLevelUpNodeMaterialModel(Ref<::ItemInfo> item, int32_t worth)
    : ItemInfo(std::move(item)), Worth(worth) {}

void AddIfInBag(DecoMaterials& materials, int32_t itemId, int32_t worth) {
    Ptr<ItemInfo> item = Bag().EnsureGetItemById(itemId);
    if (item && item->Count.Value() > 0) materials.push_back(Make<IndividuationLevelUpNodeMaterialModel>(item, worth));
}

DecoMaterials ChosenOf(DecoMaterials materials) {
    std::erase_if(materials, [](const auto& material) { return material->SelectCount < 1; });
    return materials;
}

DecoLevelUpPreview::DecoLevelUpPreview(const PersonalDecoInfo& skin, const DecoMaterials& materials,
                                       const IndividuationLevelUpNodeMaterialModel& current, int32_t count) {
    const int64_t perLevel = skin.Config->Per_Level_Exp, worth = current.Worth;
    if (perLevel <= 0) return;
    AllowedCount = worth > 0 ? count : 0;
    int64_t ofOthers = 0;
    // The current material is left out by identity, since count stands in for its SelectCount.
    for (const auto& material : materials)
        if (material.Raw() != &current) ofOthers += static_cast<int64_t>(material->Worth) * material->SelectCount;
    Gain = ofOthers + worth * AllowedCount;

    const int32_t levelsLeft = skin.Config->Max_Level - skin.Level.Value();
    // The cap runs from the start of the present level, as Exp does. With 100 a level, 2 levels
    // left, Exp 30, 50 from others and one item worth 50, the total is 130 of 200: one level and
    // 0.3 of the next.
    const int64_t cap = levelsLeft * perLevel, total = skin.Exp.Value() + Gain;
    if (total < cap) {
        AddLevel = static_cast<int32_t>(std::max<int64_t>(total / perLevel, 1));
        Progress = static_cast<float>(total % perLevel) / static_cast<float>(perLevel);
        return;
    }
    // Rounds up, so that the last item may overshoot. In the same example 4 items would pass the
    // cap; 120 is needed, and (120 + 49) / 50 allows 3.
    const int64_t need = cap - ofOthers - skin.Exp.Value();
    AddLevel = levelsLeft;
    AllowedCount = need < 1 || worth <= 0 ? 0 : static_cast<int32_t>((need + worth - 1) / worth);
}
