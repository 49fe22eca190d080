#pragma once
// What heroes are raised with and made of: materials for stars, cards for levels and ranks, and pieces.

#include "engine/math/Vector.h"
#include "heroes/core/rules/HeroModeConfig.h"
#include "heroes/core/stock/HeroMaterialConfig.h"

class HeroCardInfo;
class SFSObject;

class AbsHeroMaterialCardInfo : public ItemPresenterInfo {
public:
    std::string IdKey;  // a material's key, or a card's id
    HeroMaterialConfig::EnumMaterialType Type{};
};

class HeroMaterialCardInfo : public AbsHeroMaterialCardInfo {
public:
    explicit HeroMaterialCardInfo(const std::string& idKey = "");  // or its item's id; if neither, it is empty

    const HeroMaterialConfig::Material& Config;  // its level and neighbours
    int32_t Tag = 0;                             // in a list of costs: its count before effects

    std::string Name() const override;
    std::string Desc() const override;
    std::string ColorStr() const override;
    const char* ParticleEffectName() const;  // nobody calls it
    bool IsMaterialRare() const { return IdKey.starts_with("rare_"); }
    bool IsLowestMaterial() const { return Config.Lower.empty(); }
    bool IsHighestMaterial() const { return Config.Upper.empty(); }

    int32_t GetComposeRate() const;           // how many of it make one of the next
    int32_t GetConsumeLowerCount2Me() const;  // how many of the one before make one of it
    int32_t GetComposedCountByLower() const;  // how many of it the player could make
    int32_t Exp() const;                      // for an armband
    int32_t GetEffectedMaterialExp() const;   // the same with effects
};

// A normal one gives experience, an exclusive one a level, a super one all levels up to its own.
class HeroExpCardInfo : public AbsHeroMaterialCardInfo {
public:
    static constexpr int32_t FirstId = 9000, FirstExclusiveId = 9005, SuperExpUpTo60_ID = 9007,
                             SuperExpUpTo80_ID = 9008;
    static bool IsExpCard(int32_t itemId) { return itemId >= FirstId && itemId <= SuperExpUpTo80_ID; }
    static int32_t GetUpgrade2LvBySuperExpCard(int32_t id) {  // 0: it is no super card
        if (id == SuperExpUpTo60_ID) return 60;
        return id == SuperExpUpTo80_ID ? 80 : 0;
    }

    explicit HeroExpCardInfo(int32_t specId = EMPTY_ENITY);

    int32_t ToExp = 0, Exclusive_Hero_star = 0;

    bool IsNormal() const { return Type == HeroMaterialConfig::EnumMaterialType::Type_HeroExp; }
    bool IsExclusiveCard() const { return Type == HeroMaterialConfig::EnumMaterialType::Type_ExclusiveHeroExp; }
    bool IsSuperCard() const { return Type == HeroMaterialConfig::EnumMaterialType::Type_SuperHeroExp; }
    std::string Name() const override;
    std::string Desc() const override;
    std::string ColorStr() const override;
    int32_t GetExpValue(const HeroCardInfo& mainHero, int32_t count) const;
};

class HeroRankCardInfo : public AbsHeroMaterialCardInfo {
public:
    static constexpr int32_t FirstId = 8000, LastId = 8003;
    static bool IsRankCard(int32_t itemId) { return itemId >= FirstId && itemId <= LastId; }

    explicit HeroRankCardInfo(int32_t specId = EMPTY_ENITY);

    int32_t Exp = 0;

    std::string Name() const override;
    std::string Desc() const override;
    double GetRankExpValue() const;  // with effects
};

// Its Id is that of the piece.
class HeroPieceCardInfo : public ItemPresenterInfo {
public:
    HeroPieceCardInfo(std::string uuid = "", int32_t pieceId = EMPTY_ENITY, int64_t count = 0);
    static Ref<HeroPieceCardInfo> Parse(const SFSObject& data);  // a stack of the player's, or a promise

    std::string UUID;
    const int32_t HeroSpecId;
    const HeroModeConfig Config;

    std::string Name() const override;
    Vector3 GetHeadRect() const;
    float GetRankExpValue() const;
};
