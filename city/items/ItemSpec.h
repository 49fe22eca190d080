#pragma once
// Rules about item ids, and about how items are shown, grouped and used.

#include <string>

#include "city/items/ItemTypes.h"

class ItemInfo;
class ItemPresenterInfo;
enum class EnumWorldResourceType : int32_t;
struct Color;
struct GoodsConfigLine;

namespace ItemSpec {
constexpr bool IsGold(int32_t id) { return id == 10; }
constexpr bool IsRes(int32_t id) { return id < 10; }
bool IsItemGoods(int32_t id);

// ---- ids of heroes; a big one also holds stars and level ----
constexpr bool IsHeroGoods(int32_t id) { return id >= 100'100'000 && id <= 999'999'999; }
constexpr bool IsHeroMaterialGoods(int32_t id) { return id >= 101 && id <= 200; }
constexpr bool IsHeroTypeBigId(int32_t id) { return id > 200'101'001 && id < 999'905'999; }
// A draw's prize: the id of a hero's piece (IsHeroPieceGoods) with their number, in two digits, behind it.
constexpr bool IsLotteyHeroPiece(int32_t id) { return id >= 300'000'000 && id <= 300'999'999; }
constexpr bool IsHeroPieceGoods(int32_t id) { return id >= 3'000'000 && id <= 3'009'999; }
bool IsHero(int32_t id);
bool IsHeroExpCard(int32_t id);
bool IsHeroRankCard(int32_t id);
std::string GetHeroMaterialName(int32_t id);         // the material's key; empty if there is none
int32_t GetHeroMaterialId(const std::string& name);  // 0 if there is none

std::string GetName(const ItemInfo& item);
std::string GetDesc(const ItemInfo& item);
Color GetItemQualityColor(int32_t color);
const char* GetItemQualityBg(int32_t color);  // the sprite behind an item
bool IsDisplayItemNumber(const ItemPresenterInfo& info);
}  // namespace ItemSpec

namespace ItemUseTypeSpec {
HandlerType GetHandlerType(const ItemInfo& item);
}

namespace ItemType2Spec {
constexpr int32_t KingScore = 38;  // points for the king's offices
EnumResItemType Type2ToEnumResItemType(const ItemInfo& item);
EnumWorldResourceType BasicResourceIn(const GoodsConfigLine& row);  // wood, stone, iron or food; else NotResource
SpeedUpUsingGroup Type2ToSpeedUpUsingGroup(const ItemInfo& item);
}  // namespace ItemType2Spec
