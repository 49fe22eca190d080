#pragma once
// The player's materials and his cards of experience and rank: one card for each, whose Count is his stock. Materials
// are counted among his resources, and their cards follow that.

#include <array>

#include "app/KelBaseSystem.h"
#include "engine/core/OrderedMap.h"
#include "heroes/core/stock/HeroStockCards.h"

class HeroSystem;
class SFSArray;

struct MaterialComposeConfig {
    static constexpr int32_t MAX_LEVEL = 6;
    int32_t StoneComposeRate = 0;  // for general materials, at any level

    void ParseInit(const SFSObject& data);
    // How many materials of that level make one of the next.
    int32_t GetComposeRate(int32_t level) const {
        return level >= 1 && level < MAX_LEVEL ? mMaterialComposeRate[level - 1] : 0;
    }

private:
    std::array<int32_t, MAX_LEVEL - 1> mMaterialComposeRate{};
};

class HeroMaterialMgr : public KelSystemController<HeroSystem> {
public:
    using KelSystemController::KelSystemController;

    MaterialComposeConfig ComposeConfig;

    void ParsePushInit(const SFSObject& data);
    void UpdateCardList(const SFSArray& counts);  // "h_exp_l" and "h_rank_l": {"i", "c"}

    RefList<AbsHeroMaterialCardInfo> GetMaterialList(HeroMaterialConfig::EnumMaterialType type) const;
    Ptr<AbsHeroMaterialCardInfo> GetMaterialCard(const std::string& materialId) const { return mCards.Get(materialId); }
    bool IsValidHeroMaterial(const std::string& materialId) const { return mCards.Has(materialId); }
    int32_t GetMaterialCount(const std::string& materialId) const;
    bool IsEnoughMaterialCount(const std::string& materialId, int64_t count) const;
    void SetCount2MaterialCard(const std::string& materialId, int64_t count);
    void AddCount2MaterialCard(const std::string& materialId, int64_t delta);

    // ---- lower materials make a higher one ----
    int32_t GetComposeRate(const std::string& materialId) const;  // how many of it make one of the next; 0: they can't
    int32_t GetComposed2HightMaterialCount(const std::string& materialId) const;  // how many of the next he could make
    // Takes needNum of the first material, and adds composeNum of the second.
    void DoComposeMaterial(const std::string& needMaterial, int32_t needNum, const std::string& composeMaterial,
                           int32_t composeNum, Callback<bool> onComposeResponse);

private:
    void MakeCards();

    OrderedMap<std::string, Ref<AbsHeroMaterialCardInfo>> mCards;
};
