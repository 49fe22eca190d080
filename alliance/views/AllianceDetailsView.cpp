// Any alliance as a visitor sees it. He joins it here, or, as an officer of another, makes friends with it.

#include "alliance/views/AllianceViewParts.h"
#include "app/specs/SmallSpecs.h"
#include "city/buildings/BuildingDataProvider.h"
#include "login/session/SessionSystem.h"
#include "social/chat/ChatSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/EffectItems.h"
#include "ui/richtext/AsTyped.h"

namespace {

class AllianceDetailsView : public UIActionBarBaseView {
public:
    void ShowView(const Ref<AllianceModel>& model, bool isForFriendship) {
        mModel = model;
        mFriendApply = isForFriendship;
        const AllianceModel& alliance = *model;
        mName->SetText(AsTyped(alliance.GetFormatedName()));
        mLeader->SetText(Lang::GetString(Lang::Leader, AsTyped(alliance.LearderName)));
        mMembers->SetText(Alliances::MemberCount(alliance));
        mPower->SetText(NumberText(alliance.Fightpower, "###,###"));
        mLevel->SetText(Lang::GetString("present_level", alliance.Presentlevel));
        mLanguage->SetText(Alliances::LanguageName(alliance));
        mIntro->SetText(AsTyped(alliance.Intro) + Requirements());
        Alliances::ShowIcon(mFlag, alliance.GetAllianceIcon());
        mLively->SetActive(Alliances::IsLively(alliance));

        const bool isAtHome = User().IsInSelfServer();
        mBtnMail->SetInteractable(alliance.LearderUid != Me().Uid);
        mBtnMember->SetInteractable(isAtHome);
        mBtnComment->SetInteractable(isAtHome && !mFriendApply);
        ShowJoinTips();
        // He may be accepted meanwhile.
        Me().AllianceId.Subscribe({this, &AllianceDetailsView::ShowButtons}).AddTo(Disposables());
    }

private:
    static AllianceManager& Manager() { return Alliances::System().AllianceMgr; }
    static AllianceFriendController& Friends() { return Alliances::System().Friend; }

    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(115025));  // "Alliance Details"
    }

    void OnBind(Binder& node) override {
        node("Card/TitleLabel", mName)("Card/LeaderLabel", mLeader)("Card/Top/AllianceIconSpr", mFlag);
        node("Card/Top/Info/Members/Value", mMembers)("Card/Top/Info/Power/Value", mPower);
        node("Card/Top/Info/Level/Value", mLevel)("Card/Top/Info/Language/Value", mLanguage);
        node("Card/LivenessNode", mLively, &Alliances::ExplainLively);
        node("AnnounceView/Viewport/Content/AnnounceLabel", mIntro);
        node("MiddleNode/BtnMember", mBtnMember, &AllianceDetailsView::ShowMembers);
        node("MiddleNode/BtnMail", mBtnMail, &AllianceDetailsView::WriteToLeader);
        node("MiddleNode/BtnComment", mBtnComment, &AllianceDetailsView::ShowComments);
        node("BottomNode", mBottom)("BottomNode/JoinTipsLabel", mJoinTips);
        node("BottomNode/BtnJoinAlliance", mBtnJoin, &AllianceDetailsView::Join);
        node("BottomNode/BtnApply", mBtnApply, [this] { mFriendApply ? ChangeFriendship() : Apply(); });
        node("BottomNode/BtnRovke", mBtnRevoke,
             [this] { Manager().CancelAllianceApply(mModel->UId, {this, &AllianceDetailsView::ShowButtons}); });
    }

    std::string Requirements() const {
        if (mModel->Recruit != 0 || (mModel->CastleRestriction == 0 && mModel->PowerRestriction == 0)) return "";
        // "To apply you need", "Command Center level: "
        return Format("\n{0}\n{1}{2}\n{3}{4}\n", Lang::GetString(115518), Lang::GetString(115509),
                      mModel->CastleRestriction, Lang::GetString(115510), mModel->PowerRestriction);  // "Power: "
    }

    void ShowJoinTips() {
        const Callback<> clear(this, [this] { mJoinTips->SetText(""); });
        if (Alliances::SecondsUntilGifts() <= 0) return clear();
        mJoinTips->Pattern = Lang::GetString("leavealliancetips2");  // "In a new alliance you can collect gifts..."
        mJoinTips->Write = &TimeSpec::SecondsToTimeString;
        mJoinTips->For(Alliances::SecondsUntilGifts(), clear);
    }

    void ShowButtons() {
        const bool seeks = !mFriendApply && !Me().IsInAlliance();
        const bool hasApplied = seeks && Manager().IsAllianceAppliedIn2Days(mModel->UId);
        const bool joins = seeks && !hasApplied && mModel->Recruit == 1;
        const bool applies = seeks && !hasApplied && mModel->Recruit == 0;
        mBottom->SetActive(seeks || mFriendApply);
        mBtnRevoke->SetActive(hasApplied);
        mBtnJoin->SetActive(joins);
        mJoinTips->SetActive(joins);
        mBtnApply->SetActive(applies || mFriendApply);
        if (mGlow) DestoryItem(std::exchange(mGlow, nullptr));
        if ((joins || applies) && Me().IsFirstJoin.Value())
            mGlow = AddSubitemToNode<btn_effects>(joins ? Ptr<Node>(mBtnJoin) : mBtnApply->GetNode());
        if (mFriendApply && Friends().Switch) ShowFriendButton();
        // "Friendly Alliance"
        ActionProvider->SetTitle(Friends().IsFriend(mModel->UId) ? Lang::GetString("friend_alliance_9")
                                                                 : Lang::GetString(115025));  // "Alliance Details"
    }

    void ShowFriendButton() {
        const bool isFriend = Friends().IsFriend(mModel->UId), hasFriend = !Friends().FriendUuid.Value().empty();
        const bool waits = !hasFriend && !Friends().FriendApplyingUuid.Value().empty();
        mBtnApply->SetStyle(isFriend ? ButtonStyleEnum::LargeButtonNormalRed : ButtonStyleEnum::LargeButtonNormalBlue);
        const char* step = waits ? "friend_alliance_applying" : "friend_alliance_apply";
        mBtnApply->SetButtonText(Lang::GetString(isFriend ? "friend_alliance_remove" : step));
        mBtnApply->SetInteractable(isFriend || (!hasFriend && !waits));
    }

    void ShowMembers() {
        const bool isHere = !mFriendApply && mModel->ServerId == Me().ServerId;
        Alliances::System().ShowAllianceMemberListView(mModel->UId, isHere ? "" : std::to_string(mModel->ServerId));
    }

    void WriteToLeader() { Systems().Chat()->ShowPrivateChatRoom(mModel->LearderUid); }

    void ShowComments() {
        if (Ptr<ChatSystem> chat = Systems().Chat(); !IsRefusedOnOtherServers() && chat)
            chat->ShowChatPage(chat->Channel.GetAllianceCommentContext(mModel->UId));
    }

    void Join() {
        if (Alliances::IsCrossServer()) return ToastOf(138064);  // "You can't join an alliance while you are in..."
        Manager().ApplyJoinAlliance(mModel->UId, /*needSendInfo=*/false, {this, &AllianceDetailsView::ShowButtons});
    }

    void Apply() {
        if (BaseLevel() >= mModel->CastleRestriction && Me().PowerModel.TotalPower.Value() >= mModel->PowerRestriction)
            return Manager().ApplyJoinAlliance(mModel->UId, /*needSendInfo=*/true,
                                               {this, &AllianceDetailsView::ShowButtons});
        // "You don't meet the requirements of {0}."
        UIManager::CreateConfirmAlert(Lang::GetString(115511, AsTyped(mModel->Name)));
    }

    void ChangeFriendship() {
        if (Friends().FriendUuid.Value().empty())
            return Friends().SendApplyFriendAlliance(mModel->UId, {this, &AllianceDetailsView::ShowButtons});
        // "End the friendship with {0}?"
        UIManager::CreateConfirmAlert(
            Lang::GetString("friend_alliance_3", AsTyped(mModel->Name)),
            {this, [this] { Friends().SendRemoveFriend(mModel->UId, {this, &AllianceDetailsView::ShowButtons}); }});
    }

    Ref<AllianceModel> mModel;
    bool mFriendApply = false;
    Ref<AdvancedImage> mFlag;
    Ref<StyledText> mName, mLeader, mMembers, mPower, mLevel, mLanguage, mIntro;
    Ref<StyledButton> mBtnMember, mBtnMail, mBtnComment, mBtnApply;
    Ref<Node> mLively, mBottom, mBtnJoin, mBtnRevoke;
    Ref<CountdownLabel> mJoinTips;
    Ref<UIItem> mGlow;
};

}  // namespace

void AllianceSystem::ShowAllianceDetailsView(const Ref<AllianceModel>& alliance) {
    if (alliance && !alliance->UId.empty())
        Alliances::OpenView<AllianceDetailsView>()->ShowView(alliance, /*isForFriendship=*/false);
}

void AllianceSystem::ShowAllianceDetailsViewByFriend(const Ref<AllianceModel>& alliance) {
    if (alliance && !alliance->UId.empty())
        Alliances::OpenView<AllianceDetailsView>()->ShowView(alliance, /*isForFriendship=*/true);
}
