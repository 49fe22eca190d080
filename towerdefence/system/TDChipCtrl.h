#pragma once
// The chips that are mounted on tower bases. Each has two effects, which grow with its level; it gains levels by eating
// other chips. Attack, speed and range count for that base's towers alone (TDBattleDataManager::StrengthenTowers).

#include "config/types/BuildingType.h"
#include "engine/reactive/Subject.h"
#include "net/data/SFSObject.h"
#include "towerdefence/system/TDEffectProvider.h"
#include "ui/items/ItemPresenterInfo.h"

class TDChipChangeView;

class TDChipModel : public ItemPresenterInfo {
public:
    struct Effect {
        GameEffect Id{};
        std::vector<int32_t> Params;  // of its description; the last one is its value before levels
    };

    explicit TDChipModel(const SFSObject& data);
    TDChipModel(int32_t id, int32_t exp);  // without effects

    std::string Uid;
    EnumBuildingType Building{};
    int32_t Pos = 0;                           // its slot there, from 1
    int32_t TotalExp = 0, MaterialExp = 0;     // what it has, and what it gives when it is eaten
    int32_t CfgId = 0, Type = 0, Quality = 0;  // Type: 1 attack, 2 speed, 3 aim
    Effect MainEffect, SubEffect;
    std::vector<int32_t> UsableBuildings;
    int32_t Lv = 0, DisplayExp = 0;

    bool IsEquip() const { return Building != EnumBuildingType() && Pos > 0; }
    bool IsMaxLv(int32_t addLv) const;
    // lv below 1: its current level. With a next level, the description shows that level's value, too.
    float GetEffectValue(const Effect& effect, int32_t lv = -1) const;
    std::string GetEffectDesc(const Effect& effect, int32_t lv = -1, int32_t nextLv = -1) const;

    static int32_t GetLvByExp(int32_t exp);
    static int32_t GetDisplayExpByTotalExp(int32_t exp);  // the part within the current level
    static int32_t GetExpOfLv(int32_t lv);  // completes the level; the last one has it, too, though none follows

private:
    void Init();
};

class TDChipCtrl : public TDEffectProvider {
public:
    explicit TDChipCtrl(TDSystem& system) : TDEffectProvider(system, SystemEffectType::TowerDefenceChip) {}
    std::string Name() const override { return "塔防芯片"; }  // the towers' chips

    OrderedMap<std::string, Ref<TDChipModel>> ModelDict;  // a chip that was strengthened is a new object
    Subject<> ReplaceChipSubject;                         // after either request

    void ParseInitData(const SFSObject* data);
    // The first makes one that is only shown. The second also adds it to his own.
    static Ref<TDChipModel> CreateChipModel(const SFSObject& data) { return Make<TDChipModel>(data); }
    Ref<TDChipModel> HandleNewChip(const SFSObject& data);
    void DeleteChip(const std::string& uid) { ModelDict.Remove(uid); }

    OrderedMap<int32_t, Ref<TDChipModel>> GetChipsOnBuilding(EnumBuildingType type) const;  // by slot
    RefList<TDChipModel> GetUsableChips(EnumBuildingType type) const;  // those that are free, the best first

    static bool SortChips(const Ref<TDChipModel>& chip1, const Ref<TDChipModel>& chip2);  // the better one comes first

    // Both callbacks get the uid of the chip that he wants in the slot: none to take the current one out.
    Ref<TDChipChangeView> ShowChangeChipView(const ItemPresenterInfoList& chipDatas,
                                             const Ref<ItemPresenterInfo>& curChip, Callback<std::string> onConfirm,
                                             Callback<std::string> onDemount);
    // An empty uid names no chip: the slot is empty, or will be.
    void ReplaceChip(EnumBuildingType type, const std::string& buildingUid, int32_t pos, const std::string& oldUid,
                     const std::string& newUid);
    void StrengthChip(const std::string& uid, const std::vector<std::string>& costUids, Callback<> callback = nullptr);

private:
    void Mount(const std::string& uid, EnumBuildingType type, int32_t pos);
    void RefreshEffects();
};
