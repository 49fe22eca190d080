#pragma once
// "Great Collection": a board of heroes, planes, robots and looks of the Command Centre. He can activate those that he
// owns; a complete board opens a box.

#include "activities/common/Collectibles.h"
#include "activities/framework/GameActivity.h"

NAMED_ENUM(EnumActivityLinkCollectionState, UnActive = 0, CanActive = 1, Actived = 2)  // not owned, owned, activated

namespace LinkCollection {

struct ActivityLinkCollectionItem {
    std::string ConfigId, CollectionId;  // its place on the board, and what is collected
    EnumActivityLinkCollectionType CollectionType = EnumActivityLinkCollectionType::Hero;
    EnumActivityLinkCollectionState ActiveState = EnumActivityLinkCollectionState::UnActive;

    void ParseFrom(const SFSObject& data);
};

struct ActivityLinkCollectionModel {
    std::vector<ActivityLinkCollectionItem> mItems;
    int32_t ActiveNum = 0;
    ItemPresenterInfoList mRwdArr;
    bool mGotRwd = false;

    bool IsComplete() const { return ActiveNum >= static_cast<int32_t>(mItems.size()); }
    bool CanActive() const;
    void ParseFrom(const SFSObject& data);
};

class ActivityLinkCollection : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    ActivityLinkCollectionModel Model;
    Subject<> ModelChanged;

    void SendGetData();
    void DoActiveItem(const std::string& configId);
    void GetReward();  // claims the box of a complete board

    std::string GetTipStr() override;
    void OnAddPushCommandHandler() override;

private:
    void OnData(const SFSObject& reply);
};

}  // namespace LinkCollection
