#include "heroes/core/stock/HeroMaterialConfig.h"

#include <algorithm>

#include "app/localization/Lang.h"

namespace HeroMaterialConfig {

namespace {

// Each plain material is followed by its rare form.
std::vector<Material> MakeCatalogue() {
    using enum EnumMaterialType;
    const struct {
        EnumMaterialType type;
        std::string name;
        std::vector<const char*> shapes;
        const char* icon;
    } series[] = {
        {Type_TongYong, "soul", {"stone"}, "icon_GeneralMaterials"},
        // The icons of attack and diplomacy have each other's names.
        {Type_Attack, "courage", {"pendant", "medal", "talisman"}, "icon_ForeignMaterial"},
        {Type_Defense, "tough", {"pendant", "medal", "talisman"}, "icon_DefenseMaterials"},
        {Type_Affairs, "wisdom", {"pendant", "medal", "talisman"}, "icon_InteriorMaterial"},
        {Type_Tech, "erudite", {"pendant", "medal", "talisman"}, "icon_TechnologynMaterial"},
        {Type_Diplomacy, "charmed", {"pendant", "medal", "talisman"}, "icon_AttackMaterials"},
    };
    constexpr int32_t firstItemId = 112, rareItemIdsAbove = 16;

    std::vector<Material> all;
    for (const auto& each : series)
        for (int32_t step = 0; step < 2 * std::ssize(each.shapes); ++step) {
            const bool isRare = step % 2 == 1;
            Material material{
                .Key = (isRare ? "rare_" : "") + each.name + "_" + each.shapes[step / 2],
                .ItemId = firstItemId + static_cast<int32_t>(all.size()) / 2 + isRare * rareItemIdsAbove,
                .Type = each.type,
                .Level = step + 1,
                .Color = each.type == Type_TongYong && isRare ? EnumItemColor::PURPLE : EnumItemColor(step),
                .Icon = each.icon};
            if (step > 0) {
                material.Lower = all.back().Key;
                all.back().Upper = material.Key;
            }
            all.push_back(material);
        }
    return all;
}

template <class Value, class Field>
const Material& FindBy(const Value& value, Field field) {
    static const Material none;
    const auto found = std::ranges::find(All(), value, field);
    return found == All().end() ? none : *found;
}

}  // namespace

std::span<const Material> All() {
    static const std::vector<Material> all = MakeCatalogue();
    return all;
}

const Material& Find(std::string_view key) { return FindBy(key, &Material::Key); }
const Material& FindByItemId(int32_t itemId) { return FindBy(itemId, &Material::ItemId); }

std::string GetMaterialTitleName(EnumMaterialType type) {
    constexpr const char* keys[] = {"material_general",
                                    "material_attack",
                                    "material_defense",
                                    "material_affairs",
                                    "material_tech",
                                    "material_diplomacy",
                                    "reslevel_name_9",  // "Experience cards"
                                    "material_hero_rankexp",
                                    "material_exclusive_hero_exp",
                                    "material_ImmediateLvUpHeroExp"};
    const auto index = static_cast<size_t>(type);
    return index < std::size(keys) ? Lang::GetString(keys[index]) : "";
}

}  // namespace HeroMaterialConfig
