#pragma once
// The materials that raise heroes' stars: a series for each type of hero, and stones for all. They go by keys:
// "soul_stone".

#include <span>
#include <string>

#include "config/general/GoodsTables.h"

namespace HeroMaterialConfig {

enum class EnumMaterialType {
    Type_TongYong,  // for heroes of every type
    Type_Attack,
    Type_Defense,
    Type_Affairs,
    Type_Tech,
    Type_Diplomacy,
    // Cards of experience and rank: no materials, but listed on the same page.
    Type_HeroExp,
    Type_HeroRankExp,
    Type_ExclusiveHeroExp,
    Type_SuperHeroExp
};

struct Material {
    std::string Key, Lower, Upper;  // its neighbours in the series; empty at the ends
    int32_t ItemId = 0;             // as rewards and tables number it
    EnumMaterialType Type = EnumMaterialType::Type_TongYong;
    int32_t Level = 0;
    EnumItemColor Color = EnumItemColor::WHITE;
    const char* Icon = "";
};

std::span<const Material> All();             // series after series, each by level
const Material& Find(std::string_view key);  // an empty one for what is no material
const Material& FindByItemId(int32_t itemId);
std::string GetMaterialTitleName(EnumMaterialType type);

}  // namespace HeroMaterialConfig
