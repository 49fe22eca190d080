#pragma once
// A list of an alliance's members from which he picks those who fight, up to a limit, with their count. Bind it over an
// empty column:
//
//   mMembers->MostPicked = model.MostMembers;
//   mMembers->ShowMembers(members);          S of each says whether it is picked

#include "activities/alliances/alliancebattle/AllianceBattleModels.h"
#include "ui/core/UIObject.h"

namespace AllianceBattles {

class AllianceBattleSignUpList : public UIItem {
public:
    int32_t MostPicked = 0;
    std::string Caption, FullText;  // what the count says, and why he can't pick another one
    bool IsCountColoured = true;    // green, or red above the limit; else it is plain: "Members: 5/30"
    bool IsFixed = false;           // he can only look: his alliance is signed up, or it is too late
    Callback<> OnPicked;

    void ShowMembers(const RefList<AllianceBattleMemberInfoModel>& members);
    std::vector<std::string> PickedUids() const;

private:
    void OnBind(Binder& node) override;
    void Refresh();
    std::string CountText() const;
    void OnClickCell(const Ref<AllianceBattleMemberInfoModel>& member);

    RefList<AllianceBattleMemberInfoModel> mMembers;
    Ref<StyledText> mPickedCount;
    Ref<TableView> mMemberRows;
};

}  // namespace AllianceBattles
