#pragma once
// What is shown at a unit: its life, an effect that lasts, and the flash when it is hit.

#include "battle/units/BattleTypes.h"
#include "scene/properties/AssetBundleProperty.h"

class ChangeColor;
class IOutsideMaterialInterface;
class ParticleSystem;
class RTSActiveEntity;
class RTSLifeBar;
class RTSUnitLifeBar;
enum class EnumEffectType;

// A unit's life bar, and the numbers that rise when its life changes.
class UnitHudProperty {
public:
    explicit UnitHudProperty(RTSActiveEntity& entity);

    void PreLoadDefenderLifeBar();
    void SetActive(bool active) { mIsActive = active; }
    void SetEffectType(EnumEffectType effectType) { mEffectType = effectType; }  // of the next number
    // `changeValue` is what was lost; 0 only refreshes the bar.
    void SetLife(float curValue, float maxValue, int32_t changeValue);
    void Clear();

private:
    bool IsShown() const;
    bool FindHpPoint();
    void ShowBar(float curValue, float maxValue);
    void ShowAttackerBar(float share);  // of its health that is left
    void ShowDefenderBar(float share);

    RTSActiveEntity& mEntity;
    Ref<RTSLifeBar> mAttackerLifeBar;
    Ref<RTSUnitLifeBar> mDefenderLifeBar;
    Ref<Node> mHpPoint;
    bool mIsActive = true;
    EnumEffectType mEffectType{};
};

// The effect of a unit's status. Only one is shown at a time: the first that has been loaded stays.
class UnitBuffEffectProperty {
public:
    void Play(Ptr<Node> at, const AssetBundleLocator& bundle, const std::string& asset, float scale = 1);
    void Stop();
    void Clear();

private:
    const Ref<AssetBundleRenderProperty> mEffect = Make<AssetBundleRenderProperty>("");
    Ref<ParticleSystem> mParticles;
};

// Lets all pieces of a unit's model flash.
class ChangeColorProperty {
public:
    // Flashes at once if the battle has loaded the material.
    void LoadChangeColor(Ptr<Node> root, Ref<IOutsideMaterialInterface> outsideMaterial);
    void StartChangeColor();
    void Clear() { mPieces.clear(); }

private:
    RefList<ChangeColor> mPieces;
};
