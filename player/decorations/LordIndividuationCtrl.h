#pragma once
// The lord's image: the figure that stands for the player on his page.

#include "app/KelBaseSystem.h"
#include "engine/reactive/Subject.h"
#include "net/data/SFSObject.h"

class PlayerSystem;

struct LordIndividuationModel : ISFSModel {
    int32_t CfgId = 0;
    std::vector<int32_t> UnlockItemId, UnlockItemNum;  // the items that unlock it, and how many of each
    bool Active = false;
    int64_t EndTime = -1;  // world seconds; below 0: never; 0: he doesn't have it

    void ParseFrom(const SFSObject& data) override;
    bool Have() const;
};

class LordIndividuationCtrl : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    int32_t DefultIndividuationId = 1;
    Subject<> RefreshLordIndividuation;  // he wears another one

    void ParseInit(const SFSObject& data);
    void AddPushCommandHandler();

    bool HasImages() const { return !mImages.empty(); }
    const RefList<LordIndividuationModel>& GetDataList();  // first marks the worn one anew: it may have run out
    int32_t GetCurActiveId() const;
    void SetCurActiveId(int32_t activeId);  // only marks it in the list
    Ptr<LordIndividuationModel> GetItemByCfgId(int32_t cfgId) const;
    void ActiveIndividuation(int32_t id);  // asks the server to put it on

private:
    void OnImageUpdate(const SFSObject& data);
    void OnWorn(int32_t id);

    RefList<LordIndividuationModel> mImages;
};
