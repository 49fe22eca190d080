#pragma once
// The workshop: the player draws a material whenever his cooldown is over, and makes blueprints of materials.

#include <set>

#include "engine/core/OrderedMap.h"
#include "ui/items/ItemPresenterInfo.h"

class ProduceBluePrintCtrl;
class SFSObject;
struct Virtual_Blueprint_BoxConfigLine;
struct Virtual_Blueprint_MaterialConfigLine;

enum class EnumProduceBluePrintMainViewTabType { Get = 0, Compose = 1, Bag = 2 };

// A material, a blueprint's box or the workshop's coins, as a card shows them.
class BluePrintMaterialDisplayInfo : public ItemPresenterInfo {
public:
    explicit BluePrintMaterialDisplayInfo(const Virtual_Blueprint_MaterialConfigLine& material);
    explicit BluePrintMaterialDisplayInfo(const Virtual_Blueprint_BoxConfigLine& box);
    explicit BluePrintMaterialDisplayInfo(int64_t coins);

    int32_t CoinCount = 0;  // coins that come with a draw of it
    int32_t CDTime = 0;
};

// A box that can be made.
struct BluePrintMakeSingleModel : Counted {
    Ref<BluePrintMaterialDisplayInfo> BoxInfo;  // none without a row
    int32_t LockLevel = 0;                      // of the research building
    OrderedMap<int32_t, int32_t> MaterialInfos;
    OrderedMap<int32_t, float> ColorRates;  // the chance of each quality, as a fraction

    void ParseFrom(const SFSObject& data);
};

class ProduceBluePrintBagProvider {
public:
    using Material = Ref<BluePrintMaterialDisplayInfo>;

    std::vector<int32_t> BoxIds;  // goods
    std::set<int32_t> NewItems;   // until they are tapped

    Material GetBagItemDataById(int32_t id) { return BagConfig().Get(id); }
    int64_t GetBagItemCountById(int32_t id);
    ItemPresenterInfoList AllMaterials();  // the best first
    ItemPresenterInfoList GetBagData();    // those of them that he owns
    ItemPresenterInfoList GetBoxData() const;

    void Parse(const SFSObject& data);
    void HandleSingleItemCountChange(const SFSObject& item);    // its new count
    void HandleItemCountChange(int32_t itemId, int32_t count);  // so many more

private:
    const OrderedMap<int32_t, Material>& BagConfig();  // filled when it is first asked for: by then the tables stand

    OrderedMap<int32_t, Material> materials;
};

// A field of the buildings' data provider; its replies are tied to their system.
class ProduceBluePrintCtrl {
public:
    using Boxes = RefList<BluePrintMakeSingleModel>;

    ::ProduceBluePrintBagProvider ProduceBluePrintBagProvider;
    int32_t BluePrintDrawCdTime = 0;  // world seconds
    ReactiveProperty<int64_t> BluePrintCoin;

    void ParseInitExt(const SFSObject& data);
    int32_t MainCityUnlockLv() const { return mainCityUnlockLv; }
    bool IsFunctionOn() const;
    void RefreshEntryBuilding();
    void RefreshEntryBuildingRender();  // it goes while the workshop is switched off

    void ShowMainView(EnumProduceBluePrintMainViewTabType tabType);
    void SendGetMaterialViewEnterCmd(Callback<> callback);
    void SendGetMaterialCmd(int32_t selectId, Callback<> callback);
    void CmdGetMakeData(int32_t type, Callback<Boxes> callback);  // asks the server once for each type
    void CmdMakeBox(int32_t boxId, Callback<> callback);

private:
    Callback<SFSObject> OnDrawReply(Callback<> callback);
    void ShowGains(const SFSObject& reply);
    void ApplyDraw(const SFSObject& reply);

    OrderedMap<int32_t, Boxes> makeData;
    bool InitFinish = false, FuncSwitch = false;
    int32_t mainCityUnlockLv = 0;
};
