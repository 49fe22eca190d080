#pragma once
// The weapons of the player's troops, and the requests for them.

#include <map>

#include "app/KelBaseSystem.h"
#include "city/troops/weapons/TroopsWeaponEffects.h"
#include "city/troops/weapons/TroopsWeaponModel.h"

class Command;
class PlayerSystem;

class TroopsWeaponDataProvider : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;
    using Weapons = RefList<TroopsWeaponModel>;

    OrderedMap<std::string, Ref<TroopsWeaponModel>> AllTroopsWeaponDictionary;  // his own, by uuid
    OrderedMap<EnumTroopsWeaponType, std::vector<TroopsWeaponSuitEffect>> SuitEffectDictionary;
    // Empty: his weapons or their prices have changed. Otherwise the uuid of the weapon that he has just selected or
    // put on.
    ReactiveProperty<std::string> Refresh;
    TroopsWeaponAllianceEffectHandler AllianceEffectHandler{*this};
    const Ref<TroopsWeaponEffectProvider> EffectProvider = Make<TroopsWeaponEffectProvider>();
    // Empty until the server has sent the configuration.
    OrderedMap<int32_t, TroopsWeaponGoods> LevelCost;  // by the weapon's present level
    OrderedMap<EnumTroopsWeaponColor, TroopsWeaponGoods> BreakCost, InheritCost;

    void OnInitialize();
    void ParseFrom(const SFSArray& designs);
    Ref<TroopsWeaponModel> SetWeapon(const SFSObject& design);  // it is his only if it has a uuid

    // ---- weapons. Lists have the best first ----
    static bool IsWeaponConfigBySpecId(int32_t specId);                    // nothing calls it
    static Ref<TroopsWeaponModel> GetWeaponModelBySpecId(int32_t specId);  // always a new one, never null
    Ptr<TroopsWeaponModel> GetOwnWeaponModelByUuid(const std::string& uuid) const;
    Ptr<TroopsWeaponModel> GetEquipedWeaponModelByTypeAndPart(EnumTroopsWeaponType type, int32_t part) const;
    Weapons GetWeaponModelListByTypeAndPart(EnumTroopsWeaponType type, int32_t part) const;
    Weapons GetUnEquipedWeaponModelListByTypeAndPart(EnumTroopsWeaponType type, int32_t part) const;
    Weapons GetUnEquipedWeaponModelList() const;
    Weapons getAllEquipedWeaponModelList() const;  // in the server's order
    OrderedMap<int32_t, Ref<TroopsWeaponModel>> GetEquipedWeaponModelDictionaryByType(EnumTroopsWeaponType type) const;

    // ---- effects ----
    OrderedMap<int32_t, const TroopsWeaponSuitEffect*> GetSuitEffectDictionary(EnumTroopsWeaponType type) const;
    // For a suit of n pieces, the n-th best colour among his troops' weapons.
    EnumTroopsWeaponColor GetSuitColor(const TroopsWeaponSuitEffect& suit) const;
    std::map<GameEffect, double> MergeSingleEffect(EnumTroopsWeaponType type) const;  // sorted, for a list
    TroopsWeaponEffectSums MergeAllEffect() const;

    // ---- orders ----
    void SendGetConfigCmd();
    void SendLevelupCmd(const std::string& uuid);
    void SendBreakColorCmd(const std::string& uuid);                              // gives it the next colour
    void SendReplaceCmd(const std::string& oldUuid, const std::string& newUuid);  // either may be empty
    // The target gets an effect of the other weapon: it replaces one of its own or, with -1, uses a free slot.
    // The ids are those of TroopsWeaponEffect::Id.
    void SendInheritedCmd(const std::string& targetUuid, const std::string& uuid, int32_t targetEffectId,
                          int32_t effectId, Callback<> onDone);
    void SendRecycleInfoCmd(const std::string& uuid, Callback<int32_t> onCount);  // the material for its level
    void SendRecycleCmd(const std::vector<std::string>& uuids);

protected:
    void OnLoaded() override;

private:
    Weapons SortedWeapons(const std::function<bool(const TroopsWeaponModel&)>& isWanted) const;
    // Sends the order, and stores the weapons and items of its reply.
    void SendChange(Command order, std::string_view successKey, Callback<> onDone = nullptr);
    void UpdateData(const SFSObject& reply);
    void UpdateItems(const SFSObject& reply);
    void ParseLevelFrom(const SFSObject& reply);
    void ParseColorFrom(const SFSObject& reply);
};
