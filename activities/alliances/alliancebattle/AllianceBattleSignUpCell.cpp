/*
 * Lists members and lets him pick some of them. The picks live in the S flags of the member
 * models, which the list shares with whoever passed them in, so a press changes the caller's
 * models too. A press runs from the cell's OnPress to OnClickCell, which flips S, redraws the
 * count and rows, and then calls OnPicked. Limit, caption and IsFixed are read while drawing, so
 * they have to be set before ShowMembers.
 */
#include "activities/alliances/alliancebattle/AllianceBattleSignUpCell.h"

#include "ui/ViewParts.h"
#include "ui/controls/TickBox.h"
#include "ui/richtext/AsTyped.h"

namespace AllianceBattles {

namespace {

class AllianceBattleSignUpCell : public UIItem {
public:
    Callback<> OnPress;

    void Binding(const AllianceBattleMemberInfoModel& member, bool isFixed) {
        mPlayerHead->SetPlayerInfo(member.Uid, member.PicVer);
        mName->SetText(AsTyped(member.Name));
        mPower->SetText(Format("{0:N0}", member.P));
        mCheckBox->SetActive(!isFixed);
        ShowTick(mCheckBox, member.S);
    }

private:
    void OnBind(Binder& node) override {
        // Reads OnPress at the press, so Refresh can give the cell a new one.
        node("", [this] { OnPress(); });
        node("PlayerHead", mPlayerHead)("Texts/mLblName", mName)("Texts/mLblPower", mPower);
        node("mSprSelect", mCheckBox);
    }

    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> mName, mPower;
    Ref<AdvancedImage> mCheckBox;
};

}  // namespace

void AllianceBattleSignUpList::OnBind(Binder& node) { node("mLblCount", mPickedCount)("mTableView", mMemberRows); }

void AllianceBattleSignUpList::ShowMembers(const RefList<AllianceBattleMemberInfoModel>& members) {
    mMembers = members;
    Refresh();
}

std::vector<std::string> AllianceBattleSignUpList::PickedUids() const {
    std::vector<std::string> uids;
    for (const auto& member : mMembers)
        if (member->S) uids.push_back(member->Uid);
    return uids;
}

std::string AllianceBattleSignUpList::CountText() const {
    const auto picked = static_cast<int32_t>(PickedUids().size());
    if (!IsCountColoured) return Lang::Labelled(Caption, Format("{0}/{1}", picked, MostPicked));
    // The count is red if the limit has been lowered since they were picked.
    const char* colour = picked > MostPicked ? "#ff0000" : "#00ff00";
    return Format("{0}: (<color={1}>{2}</color>/{3})", Caption, colour, picked, MostPicked);
}

void AllianceBattleSignUpList::Refresh() {
    mPickedCount->SetText(CountText());
    const auto bind = [this](AllianceBattleSignUpCell& cell, const auto& member) {
        cell.OnPress = {this, [this, member] { OnClickCell(member); }};
        cell.Binding(*member, IsFixed);
    };
    ShowRows<AllianceBattleSignUpCell>(mMemberRows, mMembers, bind);
}

void AllianceBattleSignUpList::OnClickCell(const Ref<AllianceBattleMemberInfoModel>& member) {
    if (IsFixed) return;
    // The limit stops only new picks. Taking one back is possible even above it, so 31 of 30 can
    // be brought down.
    if (!member->S && std::ssize(PickedUids()) >= MostPicked) return UIManager::CreateToast(FullText);
    member->S = !member->S;
    Refresh();
    // Comes last, so that a listener calling PickedUids gets the new picks.
    OnPicked();
}

}  // namespace AllianceBattles
