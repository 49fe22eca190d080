#pragma once
// Keeps the player's stock up to date, and helps him to get resources that he lacks.

#include "app/KelBaseSystem.h"
#include "city/resources/ResourceModel.h"

class ResourceSystem;

using ResourceAmounts = std::vector<std::pair<EnumWorldResourceType, int64_t>>;

class ResourceInfoDataHandler : public KelSystemController<ResourceSystem> {
public:
    using KelSystemController::KelSystemController;

    bool ParsePushInit(const SFSObject* data);
    void UpdateResourceBySfs(const SFSObject& resources);  // the whole stock
    void AddPushCommandHandler();

private:
    void OnPush(const SFSObject& data);
};

// Changes that the client makes without the server, and buying missing resources with gold.
class ResDataController : public KelSystemController<ResourceSystem> {
public:
    using KelSystemController::KelSystemController;

    void IncreaseOrReduceResource(const ResourceAmounts& deltas);                             // never below 0
    void IncreaseOrReduce4Resource(int64_t wood, int64_t stone, int64_t iron, int64_t food);  // only tests call it

    // Asks the player first. The action gets the price in gold, and must send its own command.
    void BuyResourceAndDoAction(const ResourceAmounts& lackResources, const std::string& content,
                                Callback<int32_t> action, const std::string& buttonText = "");
    void AlertLackGoldDialog();
};

class ResourceSystem : public KelBaseSystem {
public:
    explicit ResourceSystem(KelSystemManager& manager);

    ResourceInfoModel Model;
    ResourceInfoDataHandler& DataHandler() { return *mDataHandler; }
    ResDataController& Controller() { return *mController; }

    void UpdateResource(const SFSObject& reply);  // `reply` has the whole stock as "resource"
    void ShowBuyResourcesView(EnumWorldResourceType type);

    // Also after a short loss of the line, as a reply may have been lost with it.
    bool OnInitialize(const SFSObject* data) override { return mDataHandler->ParsePushInit(data) || IsInitialized(); }
    void UpadteCriticalData(const SFSObject* data) override { mDataHandler->ParsePushInit(data); }
    void OnAddPushCommandHandler() override { mDataHandler->AddPushCommandHandler(); }

private:
    Ref<ResourceInfoDataHandler> mDataHandler;
    Ref<ResDataController> mController;
};
