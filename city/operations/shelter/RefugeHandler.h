#pragma once
// The shelter protects troops and resources from attackers. They share its capacity, each with a weight of its own.
// When a boost of the capacity ends, all that lies there stays safe, but he can't add anything until there is room
// again.

#include <map>

#include "city/operations/BuildOperationBaseHandler.h"
#include "engine/core/OrderedMap.h"

class ArmyModel;
class RefugeAccessView;
class RefugeInfoView;
enum class EnumWorldResourceType : int32_t;

// Troops of one kind that can be stored or taken out.
struct RefugeAccessArmyItemData : Counted {
    Ref<ArmyModel> Model;
    int32_t ArmyNum = 0, ArmyIntentNum = 0;  // the maximum, and the chosen number
};

// What goes into the shelter, or out of it, with one request.
struct RefugeTransfer {
    bool IsStored = false;
    OrderedMap<std::string, int32_t> Troops;  // by their ids
    OrderedMap<int32_t, int32_t> Resources;   // by EnumWorldResourceType
};

struct RefugeModel {
    using Amounts = std::map<EnumWorldResourceType, int32_t>;

    Amounts Stored, Intent;
    std::array<RefList<ArmyModel>, 4> Troops;  // tanks, soldiers, planes, artillery; Free is the stored number
    RefList<RefugeAccessArmyItemData> AccessArmyItemDataList;

    static int32_t GetResRefugeUnit(EnumWorldResourceType type);
    static int32_t GetArmyRefugeUnit(const ArmyModel& army);
};

class BuildOperationRefugeHandler : public BuildOperationBaseHandler {
public:
    using BuildOperationBaseHandler::BuildOperationBaseHandler;

    ::RefugeModel RefugeModel;
    bool IsSetOpt = true;  // true: he stores; false: he takes out

    void ShowRefugeInfoView(Ptr<BuildingLogic> target);
    void ProcessRefugeOpt(int32_t selectTab, bool isSetOpt);  // opens the view where he chooses
    void ProcessRefugeAccessConfirm();
    // `moved`: none unless the reply is to a transfer.
    void UpdateRefugeInfo(const OrderedMap<int32_t, int32_t>& resDict, const OrderedMap<std::string, int32_t>& armyDict,
                          const RefugeTransfer* moved);

    // ---- capacity, and what is used of it once the choice is carried out ----
    int32_t BaseRefuge() const { return mBaseRefuge; }
    int32_t AdditionRefuge() const;  // from effects
    int64_t CalResRefuge() const;
    int64_t CalArmyRefuge() const;

    // ---- the choice. Both answer how much of it they took: what fits, or what is there ----
    int32_t ChooseResource(EnumWorldResourceType type, int32_t value);
    int32_t ChooseTroops(RefugeAccessArmyItemData& row, int32_t value);
    void ClearLastRefugeIntentData();

private:
    int32_t LimitToFreeRoom(int32_t value, int32_t lastValue, int32_t unit) const;
    int32_t Direction() const { return IsSetOpt ? 1 : -1; }
    void ListTroops();
    void BookMoved(const RefugeTransfer& moved);
    static std::string BookResources(const RefugeTransfer& moved);  // their names with the amounts; empty: none
    static int32_t BookTroops(const RefugeTransfer& moved);         // how many there are

    Ref<RefugeInfoView> mRefugeInfoView;
    Ref<RefugeAccessView> mRefugeAccessView;
    int32_t mBaseRefuge = 0;
};
