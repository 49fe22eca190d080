#pragma once
// "Toy Handbook": entries that he owns can be activated once for a reward, and their number brings further rewards.

#include "activities/common/Collectibles.h"
#include "activities/framework/GameActivity.h"

namespace ToyHandBook {

struct ToyHandBookCollectModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool CanActive() const { return Had && !Actived; }
    void Jump() const { GoToSourceOf(Type, std::to_string(RealId)); }
    std::string Name() const { return NameOfCollectible(Type, std::to_string(RealId)); }
    std::string Picture() const { return PictureOfCollectible(Type, std::to_string(RealId)); }

    std::string Id;
    int32_t RealId = -1;                // of the hero, plane, look or robot
    bool Actived = false, Had = false;  // he has activated it; he owns it
    EnumActivityLinkCollectionType Type = EnumActivityLinkCollectionType::Hero;
    ItemPresenterInfoList Rwd;
};

struct ToyHandBookRwdModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    std::string Id;
    int32_t Target = 0;
    bool Received = false;
    ItemPresenterInfoList Rwd;
};

class ToyHandBook : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;

    RefList<ToyHandBookCollectModel> CollectModels;
    RefList<ToyHandBookRwdModel> RwdModels;
    int32_t CollectionCount = 0;  // of those that are active
    Subject<> Changed;

    void GetViewData();  // requests all of the above
    void SendActiveCmd(const std::string& entryId);
    void GetRwdCmd(const std::string& stageId);  // for the number of active entries

    std::string GetTipStr() override;
    void RefreshPage() override { GetViewData(); }

private:
    void Refresh();
};

}  // namespace ToyHandBook
