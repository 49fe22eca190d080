#pragma once
// What the factory's pages share: how they show the kinds of material. Their labels and buttons are in the order of
// EnumValentineMaterialType, which begins with None.

#include "activities/games/valentine2021/ActivityValentine2021.h"
#include "app/localization/Lang.h"
#include "ui/style/StyledText.h"

namespace Valentine2021 {

constexpr size_t MaterialKinds = 3;
constexpr int32_t TeamSize = 2;

inline size_t PlaceOf(EnumValentineMaterialType kind) { return static_cast<size_t>(kind) - 1; }
inline EnumValentineMaterialType KindAt(size_t place) { return static_cast<EnumValentineMaterialType>(place + 1); }

inline void ShowMaterials(const std::vector<Ref<StyledText>>& labels, const Valentie2021Model::Materials& materials) {
    for (const auto& [kind, count] : materials)
        if (PlaceOf(kind) < labels.size()) labels[PlaceOf(kind)]->SetText(std::to_string(count));
}

inline std::string ScoreText(int32_t score) { return Lang::GetString("valentine2021_score", score); }

}  // namespace Valentine2021
