#pragma once
// Keeps the player's stock in step with the server, and leads him to more of what he lacks.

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
    void OnRecievePush(const SFSObject& data);
};

// Changes that the client books by itself, and gold in place of what is missing.
class ResDataController : public KelSystemController<ResourceSystem> {
public:
    using KelSystemController::KelSystemController;

    void IncreaseOrReduceResource(const ResourceAmounts& deltas);  // never below 0
    void IncreaseOrReduce4Resource(int64_t wood, int64_t stone, int64_t iron, int64_t food);

    // Asks the player; the action is told the gold, and sends its own command.
    void BuyResourceAndDoAction(const ResourceAmounts& lackResources, const std::string& content,
                                Callback<int32_t> action, const std::string& buttonText = "");
    void AlertLackGoldDialog(int64_t lackGold);
};

class ResourceSystem : public KelBaseSystem {
public:
    explicit ResourceSystem(KelSystemManager& manager);

    ResourceInfoModel Model;
    ResourceInfoDataHandler& DataHandler() { return *dataHandler; }
    ResDataController& Controller() { return *controller; }

    void UpdateResource(const SFSObject& reply);  // its "resource" is the whole stock
    void ShowBuyResourcesView(EnumWorldResourceType type);

    bool OnInitialize(const SFSObject* data) override { return IsInitialized() || dataHandler->ParsePushInit(data); }
    void UpadteCriticalData(const SFSObject* data) override { dataHandler->ParsePushInit(data); }
    void OnAddPushCommandHandler() override { dataHandler->AddPushCommandHandler(); }

private:
    Ref<ResourceInfoDataHandler> dataHandler;
    Ref<ResDataController> controller;
};
