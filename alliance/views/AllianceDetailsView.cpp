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

// ShowView fills in once what stays the same. ShowButtons redraws what depends on the player's own
// state: it runs on subscribing, whenever his alliance changes, and as the callback of the
// requests sent from here.
class AllianceDetailsView : public UIActionBarBaseView {
public:
    void ShowView(const Ref<AllianceModel>& model, bool isForFriendship) {
        // Both fields are set before anything else, since Requirements, ShowMembers and NextStep
        // read them without a check of their own.
        mAlliance = model;
        mIsForFriendship = isForFriendship;
        const AllianceModel& alliance = *model;
        mName->SetText(AsTyped(alliance.GetFormatedName()));
        mLeader->SetText(Lang::GetString(Lang::Leader, AsTyped(alliance.LearderName)));
        mMembers->SetText(Alliances::MemberCount(alliance));
        mPower->SetText(NumberText(alliance.Fightpower, "###,###"));
        mLevel->SetText(Lang::GetString("present_level", alliance.Presentlevel));
        mLanguage->SetText(Alliances::LanguageName(alliance));
        // Only the players' own text goes through AsTyped. The requirements are the game's text
        // and start with a line break, which keeps them apart from the introduction.
        mIntro->SetText(AsTyped(alliance.Intro) + Requirements());
        Alliances::ShowIcon(mFlag, alliance.GetAllianceIcon());
        mLively->SetActive(Alliances::IsLively(alliance));

        const bool isAtHome = User().IsInSelfServer();
        // Off when the player is himself the leader, as he would be writing to himself.
        mMailButton->SetInteractable(alliance.LearderUid != Me().Uid);
        mMembersButton->SetInteractable(isAtHome);
        // Off on another server, and off when the alliance is shown for friendship. ShowComments
        // tests the server again at the tap.
        mCommentsButton->SetInteractable(isAtHome && !mIsForFriendship);
        // Only fills in the text of the tip. Whether the tip is visible is decided by ShowButtons,
        // which shows it together with the Join button.
        ShowJoinTips();
        // He may be accepted meanwhile.
        Me().AllianceId.Subscribe({this, &AllianceDetailsView::ShowButtons}).AddTo(Disposables());
    }

private:
    // What he can do here; the template has a button for each.
    enum class Step { None, Join, Apply, RevokeApplication, ChangeFriendship };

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
        node("MiddleNode/BtnMember", mMembersButton, &AllianceDetailsView::ShowMembers);
        node("MiddleNode/BtnMail", mMailButton, &AllianceDetailsView::WriteToLeader);
        node("MiddleNode/BtnComment", mCommentsButton, &AllianceDetailsView::ShowComments);
        node("BottomNode", mBottom)("BottomNode/JoinTipsLabel", mJoinTip);
        node("BottomNode/BtnJoinAlliance", mJoinButton, &AllianceDetailsView::Join);
        node("BottomNode/BtnApply", mApplyButton, &AllianceDetailsView::OnClickApply);
        // Sent without a question. The callback judges the next step anew, so that another button
        // can take this one's place.
        node("BottomNode/BtnRovke", mRevokeButton,
             [this] { Manager().CancelAllianceApply(mAlliance->UId, {this, &AllianceDetailsView::ShowButtons}); });
    }

    // Empty unless the alliance takes applications (Recruit 0) and sets at least one limit. Both
    // limits are then listed, even if one is 0: with castle level 10 and power 0, the lines end in
    // "10" and "0".
    std::string Requirements() const {
        if (mAlliance->Recruit != 0 || (mAlliance->CastleRestriction == 0 && mAlliance->PowerRestriction == 0))
            return "";
        // "To apply you need", "Command Centre level: "
        return Format("\n{0}\n{1}{2}\n{3}{4}\n", Lang::GetString(115518), Lang::GetString(115509),
                      mAlliance->CastleRestriction, Lang::GetString(115510), mAlliance->PowerRestriction);  // "Power: "
    }

    void ShowJoinTips() {
        // Used twice: at once if there is nothing to wait for, and at the end of the countdown, so
        // that the tip doesn't stay behind with a finished time.
        const Callback<> clear(this, [this] { mJoinTip->SetText(""); });
        if (Alliances::SecondsUntilGifts() <= 0) return clear();
        mJoinTip->Pattern = Lang::GetString("leavealliancetips2");  // "In a new alliance you can claim gifts..."
        mJoinTip->Write = &TimeSpec::SecondsToTimeString;
        mJoinTip->For(Alliances::SecondsUntilGifts(), clear);
    }

    // The order of the tests matters. Friendship comes first, because an officer already has an
    // alliance and would get None from the second test. A pending application comes before
    // Recruit, so he can still take it back after the alliance has changed how it recruits.
    // Recruit 1 lets him join directly and 0 asks for an application; with another value, such as
    // 2, there is no step.
    Step NextStep() const {
        if (mIsForFriendship) return Step::ChangeFriendship;
        if (Me().IsInAlliance()) return Step::None;
        if (Manager().IsAllianceAppliedIn2Days(mAlliance->UId)) return Step::RevokeApplication;
        if (mAlliance->Recruit == 1) return Step::Join;
        return mAlliance->Recruit == 0 ? Step::Apply : Step::None;
    }

    void ShowButtons() {
        const Step step = NextStep();
        // Depends on the player and not on the step: without an alliance he keeps the bottom row
        // even when NextStep gives None and its buttons are hidden.
        mBottom->SetActive(mIsForFriendship || !Me().IsInAlliance());
        mRevokeButton->SetActive(step == Step::RevokeApplication);
        mJoinButton->SetActive(step == Step::Join);
        mJoinTip->SetActive(step == Step::Join);
        // One button serves both steps. OnClickApply tells them apart by mIsForFriendship, the
        // same flag that makes NextStep choose ChangeFriendship.
        mApplyButton->SetActive(step == Step::Apply || step == Step::ChangeFriendship);
        ShowGlow(step);
        if (mIsForFriendship && Friends().Switch) ShowFriendButton();
        // "Friendly Alliance"
        ActionProvider->SetTitle(Friends().IsFriend(mAlliance->UId) ? Lang::GetString("friend_alliance_9")
                                                                    : Lang::GetString(115025));  // "Alliance Details"
    }

    // Around the button, for players who have never had an alliance.
    void ShowGlow(Step step) {
        // ShowButtons can run many times while the view is open. Without removing the old glow
        // first, glows would pile up or stay on a button that no longer fits the step.
        if (mGlow) DestoryItem(mGlow);
        mGlow = nullptr;
        // Tested after the removal, so that a glow shown earlier also goes once IsFirstJoin turns
        // false.
        if (!Me().IsFirstJoin.Value()) return;
        if (step == Step::Join) mGlow = AddSubitemToNode<btn_effects>(mJoinButton);
        if (step == Step::Apply) mGlow = AddSubitemToNode<btn_effects>(mApplyButton->GetNode());
    }

    // An alliance has one friend and one open application at a time. With friend A, the page of A
    // offers to end the friendship, while the page of B shows "apply" switched off. Without a
    // friend but with an application to C, every page shows "applying" switched off, B's included.
    void ShowFriendButton() {
        const bool hasFriend = !Friends().FriendUuid.Value().empty();
        // An existing friend outweighs an application that is still recorded, so the two flags are
        // never true together.
        const bool isWaiting = !hasFriend && !Friends().FriendApplyingUuid.Value().empty();
        if (Friends().IsFriend(mAlliance->UId))
            ShowFriendButton(ButtonStyleEnum::LargeButtonNormalRed, "friend_alliance_remove", /*isOn=*/true);
        else if (isWaiting)
            ShowFriendButton(ButtonStyleEnum::LargeButtonNormalBlue, "friend_alliance_applying", /*isOn=*/false);
        else
            ShowFriendButton(ButtonStyleEnum::LargeButtonNormalBlue, "friend_alliance_apply", /*isOn=*/!hasFriend);
    }
    void ShowFriendButton(ButtonStyleEnum style, const char* text, bool isOn) {
        mApplyButton->SetStyle(style);
        mApplyButton->SetButtonText(Lang::GetString(text));
        mApplyButton->SetInteractable(isOn);
    }

    void ShowMembers() {
        // The server is left empty only for a visitor of the same server. For an alliance on
        // server 12, a player of server 12 passes "" here, but "12" if the page was opened for
        // friendship; a player of server 13 passes "12" in both cases.
        const bool isHere = !mIsForFriendship && mAlliance->ServerId == Me().ServerId;
        Alliances::System().ShowAllianceMemberListView(mAlliance->UId,
                                                       isHere ? "" : std::to_string(mAlliance->ServerId));
    }

    void WriteToLeader() { Systems().Chat()->ShowPrivateChatRoom(mAlliance->LearderUid); }

    void ShowComments() {
        if (Ptr<ChatSystem> chat = Systems().Chat(); !IsRefusedOnOtherServers() && chat)
            chat->ShowChatPage(chat->Channel.GetAllianceCommentContext(mAlliance->UId));
    }

    // Reached with Recruit 1. There is no test of castle level or power, which matches
    // Requirements: it lists limits only for Recruit 0.
    void Join() {
        if (Alliances::IsCrossServer()) return ToastOf(138064);  // "You can't join an alliance while you are in..."
        Manager().ApplyJoinAlliance(mAlliance->UId, /*needSendInfo=*/false, {this, &AllianceDetailsView::ShowButtons});
    }

    void OnClickApply() {
        if (mIsForFriendship)
            ChangeFriendship();
        else
            Apply();
    }

    // Both limits must be met, and meeting one exactly is enough: with a restriction of 10, level
    // 10 may apply and level 9 gets the alert. A limit of 0 holds nobody back.
    void Apply() {
        if (BaseLevel() >= mAlliance->CastleRestriction &&
            Me().PowerModel.TotalPower.Value() >= mAlliance->PowerRestriction)
            return Manager().ApplyJoinAlliance(mAlliance->UId, /*needSendInfo=*/true,
                                               {this, &AllianceDetailsView::ShowButtons});
        // "You don't meet the requirements of {0}."
        UIManager::CreateConfirmAlert(Lang::GetString(115511, AsTyped(mAlliance->Name)));
    }

    // Tests only whether there is a friend at all, not whether it is this alliance. That relies on
    // ShowFriendButton, which switches the button off when the friend is another one. Applying is
    // sent at once; ending a friendship is confirmed first.
    void ChangeFriendship() {
        if (Friends().FriendUuid.Value().empty())
            return Friends().SendApplyFriendAlliance(mAlliance->UId, {this, &AllianceDetailsView::ShowButtons});
        // "End the friendship with {0}?"
        UIManager::CreateConfirmAlert(
            Lang::GetString("friend_alliance_3", AsTyped(mAlliance->Name)),
            {this, [this] { Friends().SendRemoveFriend(mAlliance->UId, {this, &AllianceDetailsView::ShowButtons}); }});
    }

    Ref<AllianceModel> mAlliance;
    bool mIsForFriendship = false;
    Ref<AdvancedImage> mFlag;
    Ref<StyledText> mName, mLeader, mMembers, mPower, mLevel, mLanguage, mIntro;
    Ref<StyledButton> mMembersButton, mMailButton, mCommentsButton, mApplyButton;
    Ref<Node> mLively, mBottom, mJoinButton, mRevokeButton;
    Ref<CountdownLabel> mJoinTip;
    // Null while no glow is shown.
    Ref<UIItem> mGlow;
};

}  // namespace

// Does nothing for a null alliance or one without an id, since each request and lookup of the view
// goes by that id.
void AllianceSystem::ShowAllianceDetailsView(const Ref<AllianceModel>& alliance) {
    if (alliance && !alliance->UId.empty())
        Alliances::OpenView<AllianceDetailsView>()->ShowView(alliance, /*isForFriendship=*/false);
}

// Opens the same view with the flag set, which replaces joining by the friendship button even for
// a player who has no alliance.
void AllianceSystem::ShowAllianceDetailsViewByFriend(const Ref<AllianceModel>& alliance) {
    if (alliance && !alliance->UId.empty())
        Alliances::OpenView<AllianceDetailsView>()->ShowView(alliance, /*isForFriendship=*/true);
}
