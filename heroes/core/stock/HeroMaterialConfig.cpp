/*
 * Builds the fixed catalogue of hero materials and looks entries up by key or by item number. A
 * short table of series is expanded by AddSeries, which gives each shape a plain and a rare form
 * and links neighbours by key. All() builds the list on its first call and keeps it for the rest
 * of the run, so the spans and references handed out stay valid. Item numbers follow from the
 * position in the list, so the order of the series and shapes is part of the data.
 */
#include "heroes/core/stock/HeroMaterialConfig.h"

#include <algorithm>

#include "app/localization/Lang.h"

namespace HeroMaterialConfig {

namespace {

struct Series {
    EnumMaterialType type;
    std::string name;
    // From the lowest to the highest. Each shape takes up two levels, so three shapes make levels
    // 1 to 6.
    std::vector<const char*> shapes;
    const char* icon;
};

// Each plain material is followed by its rare form.
void AddSeries(std::vector<Material>& all, const Series& series) {
    constexpr int32_t firstItemId = 112, rareItemIdsAbove = 16;
    for (int32_t step = 0; step < 2 * std::ssize(series.shapes); ++step) {
        const bool isRare = step % 2 == 1;
        // The size is read before the new entry is added, and halving it gives a plain form and
        // its rare one the same base. courage_medal is added at size 4 and rare_courage_medal at
        // size 5: both get 112 + 2 = 114, and the rare one becomes 130. The 16 plain forms take
        // 112 to 127 and the rare ones 128 to 143; a 17th shape would make the ranges overlap.
        const int32_t plainItemId = firstItemId + static_cast<int32_t>(all.size()) / 2;
        // The stones have just two steps, so the step would give the rare one the second colour;
        // it gets purple instead.
        const bool isForAll = series.type == EnumMaterialType::Type_TongYong;
        Material material{.Key = (isRare ? "rare_" : "") + series.name + "_" + series.shapes[step / 2],
                          .ItemId = isRare ? plainItemId + rareItemIdsAbove : plainItemId,
                          .Type = series.type,
                          .Level = step + 1,
                          .Color = isForAll && isRare ? EnumItemColor::PURPLE : EnumItemColor(step),
                          .Icon = series.icon};
        // The first of a series isn't linked, or it would be joined to the last material of the
        // series before it.
        if (step > 0) {
            material.Lower = all.back().Key;
            all.back().Upper = material.Key;
        }
        all.push_back(material);
    }
}

std::vector<Material> MakeCatalogue() {
    using enum EnumMaterialType;
    const Series allSeries[] = {
        {Type_TongYong, "soul", {"stone"}, "icon_GeneralMaterials"},
        // The icons of attack and diplomacy have each other's names.
        {Type_Attack, "courage", {"pendant", "medal", "talisman"}, "icon_ForeignMaterial"},
        {Type_Defense, "tough", {"pendant", "medal", "talisman"}, "icon_DefenseMaterials"},
        {Type_Affairs, "wisdom", {"pendant", "medal", "talisman"}, "icon_InteriorMaterial"},
        {Type_Tech, "erudite", {"pendant", "medal", "talisman"}, "icon_TechnologynMaterial"},
        {Type_Diplomacy, "charmed", {"pendant", "medal", "talisman"}, "icon_AttackMaterials"},
    };
    std::vector<Material> all;
    for (const Series& series : allSeries) AddSeries(all, series);
    return all;
}

template <class Value, class Field>
const Material& FindBy(const Value& value, Field field) {
    // Callers keep the reference, as HeroMaterialCardInfo does in Config, so the empty answer must
    // live as long as the catalogue. It is recognised by its empty Key.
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
    // In the order of EnumMaterialType, whose value is the index; a type added in the middle needs
    // its key at the same place.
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
    // A negative value turns into a huge index here, so the one comparison below catches values on
    // both sides of the range.
    const auto index = static_cast<size_t>(type);
    return index < std::size(keys) ? Lang::GetString(keys[index]) : "";
}

}  // namespace HeroMaterialConfig
