#pragma once
// Finds records of the battle's config. There is one object for the program, which is filled at its first use.

#include "assets/bundles/AssetPathUtils.h"
#include "battle/combat/RTSCfgFile.h"

class RTSCfgContainers {
public:
    static RTSCfgContainers& Get();  // loads them once; after a failure LoadFromAssets tries again

    bool IsLoaded() const { return !mUnits.empty(); }
    void LoadFromAssets();  // can be repeated: earlier records stay valid while they are held
    void OnInitialize(RTSCfgFile cfgFile);
    const RTSCfgFile& CfgFile() const { return *mFile; }

    // None for an unknown id; of two with one id the first one stays.
    CfgRecord<RTSCfgUnit> GetUnit(const std::string& unitId) const { return Find(mUnits, unitId); }
    CfgRecord<RTSCfgUnit> GetUnit(int32_t unitType) const { return GetUnit(std::to_string(unitType)); }
    CfgRecord<RTSCfgWeapon> GetWeapon(const std::string& unitId) const;  // the unit's first one
    CfgRecord<RTSCfgWeapon> GetWeapon(int32_t unitType) const { return GetWeapon(std::to_string(unitType)); }
    CfgRecord<RTSCfgWeapon> GetUnitWeapon(const std::string& weaponId) const {  // by the weapon's own id
        return Find(mWeapons, weaponId);
    }
    CfgRecord<RTSCfgEffect> GetEffect(const std::string& effectId) const { return Find(mEffects, effectId); }
    CfgRecord<RTSCfgPassiveAbility> GetPassiveAbility(const std::string& id) const { return Find(mPassive, id); }
    CfgRecord<RTSCfgUpgrade> GetUpgrade(const std::string& upgradeId) const { return Find(mUpgrades, upgradeId); }

    // The particle of the effect "common_effect_" + type. Empty when there is none.
    AssetPathUtils::AssetName GetCommonEffectNames(const std::string& type) const;
    AssetPathUtils::AssetName GetCommonEffectNames(int32_t type) const {
        return GetCommonEffectNames(std::to_string(type));
    }
    float GetSkillValueByLevel(const std::string& skillId, int32_t level) const;  // never negative; 0: no such skill

private:
    template <class Record>
    using Table = std::unordered_map<std::string, const Record*>;
    template <class Record>
    CfgRecord<Record> Find(const Table<Record>& table, const std::string& id) const {
        auto found = table.find(id);
        return found == table.end() ? nullptr : CfgRecord<Record>(mFile, found->second);
    }

    bool mHasTriedToLoad = false;
    std::shared_ptr<const RTSCfgFile> mFile = std::make_shared<RTSCfgFile>();
    Table<RTSCfgUnit> mUnits;
    Table<RTSCfgWeapon> mWeapons;
    Table<RTSCfgEffect> mEffects;
    Table<RTSCfgPassiveAbility> mPassive;
    Table<RTSCfgUpgrade> mUpgrades;
};

// Ids that follow from another one.
namespace RTSConfigurationUtil {
inline std::string GetSkillUpgradeName(const std::string& id) { return id + "_skill_weapon_upgrade"; }
inline std::string GetHPUpgradeName(const std::string& id) { return id + "_HP_upgrade"; }  // not used yet
inline std::string GetSkillFireWeaponName(const std::string& id) { return id + "_skill_weapon"; }
inline std::string GetSkillFireWeaponEffectName(const std::string& id) { return id + "_skill_effect"; }
inline std::string GetSkillDamageName(const std::string& id) { return id + "_skill_damage"; }
}  // namespace RTSConfigurationUtil
