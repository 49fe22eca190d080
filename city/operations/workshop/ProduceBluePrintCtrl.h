#pragma once
// The workshop: after each cooldown the player draws a material, and he makes blueprints from materials.

#include <set>

#include "engine/core/OrderedMap.h"
#include "ui/items/ItemPresenterInfo.h"

class ProduceBluePrintCtrl;
class SFSObject;
struct Virtual_Blueprint_BoxConfigLine;
struct Virtual_Blueprint_MaterialConfigLine;

enum class EnumProduceBluePrintMainViewTabType { Get = 0, Compose = 1, Bag = 2 };

// The data for a card: a material, a blueprint's box, or Exchange Points.
class BluePrintMaterialDisplayInfo : public ItemPresenterInfo {
public:
    explicit BluePrintMaterialDisplayInfo(const Virtual_Blueprint_MaterialConfigLine& material);
    explicit BluePrintMaterialDisplayInfo(const Virtual_Blueprint_BoxConfigLine& box);
    explicit BluePrintMaterialDisplayInfo(int64_t coins);

    int32_t CoinCount = 0;  // Exchange Points that he gets when he draws it
    int32_t CDTime = 0;     // sent by the server, not shown
};

// A box that he can make.
struct BluePrintMakeSingleModel : Counted {
    Ref<BluePrintMaterialDisplayInfo> BoxInfo;   // null without a config row
    int32_t LockLevel = 0;                       // level of the research building
    OrderedMap<int32_t, int32_t> MaterialInfos;  // how many of each material it takes, by id
    OrderedMap<int32_t, float> ColorRates;       // the chance of each quality, as a fraction

    void ParseFrom(const SFSObject& data);
};

class ProduceBluePrintBagProvider {
public:
    using Material = Ref<BluePrintMaterialDisplayInfo>;

    std::vector<int32_t> BoxIds;  // ids in the goods table
    std::set<int32_t> NewItems;   // new until he taps them

    const OrderedMap<int32_t, Material>& BagConfig();  // all; filled at the first call, when the tables are loaded
    Material GetBagItemDataById(int32_t id) { return BagConfig().Get(id); }
    int64_t GetBagItemCountById(int32_t id);
    ItemPresenterInfoList AllMaterials();  // the best first
    ItemPresenterInfoList GetBagData();    // the ones that he owns
    ItemPresenterInfoList GetBoxData() const;

    void Parse(const SFSObject& data);
    void HandleSingleItemCountChange(const SFSObject& item);    // `item` has the new count
    void HandleItemCountChange(int32_t itemId, int32_t count);  // adds `count`; nobody calls it

private:
    OrderedMap<int32_t, Material> mMaterials;
};

// A field of the buildings' data provider; its replies are tied to their system.
class ProduceBluePrintCtrl {
public:
    using Boxes = RefList<BluePrintMakeSingleModel>;

    ::ProduceBluePrintBagProvider ProduceBluePrintBagProvider;
    bool FuncSwitch = false;                  // the server's switch for the workshop
    int32_t BluePrintDrawCdTime = 0;          // world seconds
    ReactiveProperty<int64_t> BluePrintCoin;  // his Exchange Points

    void ParseInitExt(const SFSObject& data);
    int32_t MainCityUnlockLv() const { return mUnlockLevel; }
    bool IsFunctionOn() const;
    void RefreshEntryBuilding();
    void RefreshEntryBuildingRender();  // hides the building while the workshop is switched off

    void ShowMainView(EnumProduceBluePrintMainViewTabType tabType);
    void SendGetMaterialViewEnterCmd(Callback<> callback);           // for the tab where he draws
    void SendGetMaterialCmd(int32_t selectId, Callback<> callback);  // draws one
    // `type`: 1 basic, 2 advanced. Asks the server once for each.
    void CmdGetMakeData(int32_t type, Callback<Boxes> callback);
    void CmdMakeBox(int32_t boxId, Callback<> callback);

private:
    Callback<SFSObject> OnDrawReply(Callback<> callback);
    void ShowGains(const SFSObject& reply);
    void ApplyDraw(const SFSObject& reply);

    OrderedMap<int32_t, Boxes> mBoxesByType;
    bool mHasData = false;
    int32_t mUnlockLevel = 0;
};
