#pragma once
// A player in the alliance's lists, and a row of two such players.

#include "alliance/core/AllianceMemberCtrl.h"
#include "ui/core/UIObject.h"

class AllianceInfoMemberCell : public UIItem {
public:
    Callback<Ref<AllianceMemberModel>> OnClicked;
    void SetMemberInfo(const Ref<AllianceMemberModel>& member, bool mayShowTime = true);

private:
    void OnBind(Binder& node) override;

    Ref<AllianceMemberModel> mMember;
    Ref<UIPlayerHead> mHead;
    Ref<AdvancedImage> mProfession;
    Ref<StyledText> mName, mTime, mPower;
    Ref<Node> mOwnMark, mGrantedMark;
};

// A row of the members' list, too, despite its name.
class AllianceInviteCell : public UIItem {
public:
    struct Look {
        Callback<Ref<AllianceMemberModel>> OnClicked;
        bool ShowsTime = true;
        bool IsCentered = false;  // for one player alone in a row
    };

    static void AddRows(RowList& rows, const RefList<AllianceMemberModel>& players, const Look& look);

private:
    static constexpr size_t playersInRow = 2;

    void OnBind(Binder& node) override;
    void ShowPlayers(const RefList<AllianceMemberModel>& players, const Look& look);

    RefList<Node> mSlots;
    RefList<AllianceInfoMemberCell> mMembers;
};
