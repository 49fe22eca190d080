// The small windows for joining an alliance.

#include "alliance/core/AutoShowAllianceChecker.h"
#include "alliance/views/AllianceViewParts.h"
#include "engine/anim/Tween.h"
#include "ui/alerts/ToastOf.h"
#include "ui/richtext/AsTyped.h"

namespace {

// Tells what allies are good for, until he has joined an alliance for the first time. It lies over the search, so its
// button to join only closes it.
class AlertAddAllianceView : public UIAlertBody {
    void OnBind(Binder& node) override { node("m_btnJoin", &AlertAddAllianceView::CloseAlert); }
};

// A message to the officers who decide on his application.
class JoinAllianceInfoView : public UIAlertBody {
public:
    // Must be called after opening and before he sends, because Send reads the id at the click.
    void SetData(const std::string& targetAllianceId) { mTargetAllianceId = targetAllianceId; }

private:
    void OnBind(Binder& node) override {
        node("MsgInputNode", mInput)("BottomNode/BtnNoSend", &JoinAllianceInfoView::CloseAlert);
        node("BottomNode/BtnSendBtn", mSendButton, &JoinAllianceInfoView::Send);
    }

    void OnInitializeComponent() override {
        mInput->SetLineType(InputField::LineType::MultiLineNewline);
        // The input starts empty, and onValueChanged reports nothing until he types, so the button
        // has to be disabled here.
        mSendButton->SetInteractable(false);
        mInput->onValueChanged.AddListener(
            {this, [this](const std::string& text) { mSendButton->SetInteractable(!text.empty()); }});
        const auto onOwnAlliance = [this](const std::string& id) {
            // An empty id means that he still has no alliance, and then the window stays.
            if (!id.empty()) CloseAlert();  // he was accepted meanwhile
        };
        Me().AllianceId.Subscribe({this, onOwnAlliance}).AddTo(Disposables());
    }

    void Send() {
        const Callback<> close(this, &JoinAllianceInfoView::CloseAlert);
        // The window stays open with its text until SendApplyMessage calls back. The lambda
        // captures the ready callback and not the window itself, and the toast needs neither.
        Alliances::System().AllianceMgr.SendApplyMessage(mTargetAllianceId, mInput->GetText(), [close] {
            ToastOf(115513);  // "Your message was sent."
            close();
        });
    }

    std::string mTargetAllianceId;
    Ref<InputField> mInput;
    Ref<StyledButton> mSendButton;
};

// Suggests one alliance.
class AllianceGuideView : public UIAlertBody {
public:
    // Fills nodes that OnBind has found, so it can run only on an opened window.
    // ShowAllianceGuideView calls it directly after OpenAlert.
    void SetData(const Ref<AllianceModel>& alliance, bool isSystemAlliance) {
        mAlliance = alliance;
        mIsSystemAlliance = isSystemAlliance;
        Alliances::ShowIcon(mFlag, alliance->GetAllianceIcon());
        mName->SetText(AsTyped(alliance->GetFormatedName()));
        mLeaderTitle->SetText(Lang::GetString(115104) + ":");  // "Leader"
        mLeader->SetText(AsTyped(alliance->LearderName));
        mMembers->SetText(Alliances::MemberCount(*alliance));
        mLanguageTitle->SetText(Lang::GetString(Lang::Language) + ":");
        mLanguage->SetText(Alliances::LanguageName(*alliance));
        Alliances::MirrorRowsForArabic(mFacts);
        // The tick is read from the stored setting, here and after each toggle. There is no copy
        // in the window that could differ from it.
        mTick->SetActive(AutoShowAllianceChecker::IfUserSetDoNotShow());
        // The scale must be set before the tween starts, because the tween begins at the current
        // one. The window grows to full size in half a second, and OutBack carries it slightly
        // beyond that before it settles.
        Root()->SetLocalScale({});
        Tween::Scale(Root(), Vector3::One, 0.5f)->SetEase(Ease::OutBack);
    }

private:
    void OnBind(Binder& node) override {
        node("Name", mName)("Top/Flag", mFlag)("Top/Info", mFacts)("Top/Info/member/Value", mMembers);
        node("Top/Info/leader/Label", mLeaderTitle)("Top/Info/leader/Value", mLeader);
        node("Top/Info/language/Label", mLanguageTitle)("Top/Info/language/Value", mLanguage);
        node("BtnJoin", &AllianceGuideView::Join)("Toggle/Box/Tick", mTick)("Toggle", [this] {
            AutoShowAllianceChecker::MarkDoNotShowToPrefer(!AutoShowAllianceChecker::IfUserSetDoNotShow());
            mTick->SetActive(AutoShowAllianceChecker::IfUserSetDoNotShow());
        });
    }

    // Once he has joined, the page of his alliance replaces all windows.
    void Join() {
        // Checked before either kind of request, so in this state nothing is sent and the window
        // stays open for later.
        if (Alliances::IsCrossServer()) return ToastOf(138064);  // "You can't join an alliance while you are in..."
        AllianceManager& manager = Alliances::System().AllianceMgr;
        // A system alliance is requested by name and language, another one by its id. The flag
        // given to SetData makes the choice, so it must fit the alliance that was passed with it.
        if (mIsSystemAlliance)
            manager.SendSystemAllianceCommand(mAlliance->Name, mAlliance->Language);
        else
            manager.ApplyJoinAlliance(mAlliance->UId, /*needSendInfo=*/false);
    }

    Ref<AllianceModel> mAlliance;
    bool mIsSystemAlliance = false;
    Ref<AdvancedImage> mFlag;
    Ref<StyledText> mName, mLeaderTitle, mLeader, mMembers, mLanguageTitle, mLanguage;
    Ref<Node> mFacts, mTick;
};

}  // namespace

void AllianceSystem::ShowAlertAddAllianceView() {
    // Runs whenever the search is opened, so the conditions stand here and not at the caller. Both
    // are needed: the flag alone would let the alert appear for a player who is in an alliance
    // now.
    if (Me().IsFirstJoin.Value() && AllianceMgr.MyAlliance->UId.empty()) OpenAlert<AlertAddAllianceView>();
}

void AllianceSystem::ShowJoinAllianceInfoView(const std::string& allianceId) {
    // The window opens before it knows its alliance. That is harmless, as the id isn't used until
    // he presses the button to send.
    OpenAlert<JoinAllianceInfoView>()->SetData(allianceId);
}

void AllianceSystem::ShowAllianceGuideView(const Ref<AllianceModel>& suggested, bool isSystemAlliance) {
    // The same window serves both kinds of suggestion, and the flag matters just for the request
    // that Join sends.
    OpenAlert<AllianceGuideView>()->SetData(suggested, isSystemAlliance);
}
