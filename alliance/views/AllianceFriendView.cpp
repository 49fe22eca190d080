// Where an alliance without a friend looks for one, and answers those who ask.

#include "alliance/views/AllianceViewParts.h"
#include "app/specs/GameHelpSpec.h"
#include "engine/text/Utf.h"
#include "login/session/SessionSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/richtext/AsTyped.h"

namespace {

using FriendRecord = AllianceFriendApplyRecordModel;
AllianceFriendController& Friendship() { return Alliances::System().Friend; }

class AllianceFriendSearch : public UIAlertBody {
    void OnBind(Binder& node) override {
        node("ServerInputField", mServer)("InputField", mName)("mBtnSearch", &AllianceFriendSearch::Search);
    }
    // If others of his alliance have found a friend meanwhile, the page below closes.
    void OnInitializeComponent() override { Friendship().UpdateAllianceFriendInfo(); }

    // The checks need no server, so a hopeless search sends nothing. The alert stays open after a
    // refusal, and he can correct what he typed.
    void Search() {
        constexpr size_t minLength = 3;
        const std::string server = mServer->GetText(), name = mName->GetText();
        if (server.empty()) return ToastOf("server_not_exist");
        // Counts UTF-16 units, not visible characters. "Ab" has 2 and is refused; an emoji that
        // takes two units, followed by one letter, has 3 and passes.
        if (Utf16Length(name) < minLength) return ToastOf(113997, minLength);  // "Type at least {0} characters."
        // Server and name must both match: an alliance of the same name on another server may be
        // searched for.
        if (server == std::to_string(User().SelfServerId) && name == Alliances::Mine().Name)
            return ToastOf("cant_ally_yourself");
        Friendship().SendSearchFriendByName(server, name, {this, &AllianceFriendSearch::CloseAlert});
    }

    Ref<InputField> mServer, mName;
};

class AllianceFriendApplyRecordCell : public UIItem {
public:
    void Binding(const Ref<FriendRecord>& record) {
        mRecord = record;
        const FriendRecord::Side& other = record->Other();
        Alliances::ShowIcon(mFlag, other.Icon);
        // The record's time is divided by 1000 for the conversion, and the rest is dropped: 5999
        // becomes 5.
        mTime->SetText(TimeHelper::GetGameSampleTimeString(TimeHelper::Timestamp2LocalDateTime(record->Time / 1000)));
        mName->SetText(Format("#{0} {1} <color=#888888FF>({2})</color>", other.ServerId, AsTyped(other.Name),
                              AsTyped(other.Abbr)));
        mDescription->SetText(record->RichText);
        // Applied marks a request from the other alliance, Apply one that his own has sent. So an
        // open record offers either an answer or taking it back, never both, and a handled one has
        // no buttons.
        const bool isAsked = !record->Handle && record->Type == FriendRecord::ShowType::Applied;
        mAgreeButton->SetActive(isAsked);
        mRefuseButton->SetActive(isAsked);
        mCancelButton->SetActive(!record->Handle && record->Type == FriendRecord::ShowType::Apply);
    }

private:
    using Send = void (AllianceFriendController::*)(const std::string&, Callback<>);

    void OnBind(Binder& node) override {
        node("Top/IconSpr", mFlag,
             [this] { Friendship().SendSearchFriendByUuid(mRecord->Other().ServerId, mRecord->Other().Uuid); });
        node("Top/Texts/Name", mName)("Top/Texts/mlblDesc", mDescription)("Bottom/Time", mTime);
        // Agreeing is sent at once; refusing and cancelling go through Ask first.
        node("Bottom/BtnAgree", mAgreeButton, [this] { Answer(mRecord, &AllianceFriendController::SendFriendAgree); });
        // "Refuse the friendship of {0}?"
        node("Bottom/BtnRefuse", mRefuseButton,
             [this] { Ask(Lang::GetString("friend_alliance_1"), &AllianceFriendController::SendFriendRefuse); });
        // "Take back your application to {0}?"
        node("Bottom/BtnCancel", mCancelButton,
             [this] { Ask(Lang::GetString("friend_alliance_2"), &AllianceFriendController::SendFriendCancel); });
    }

    void Ask(const std::string& question, Send send) {
        // The lambda holds the record and not the cell, which may show another record or be gone
        // by the time he confirms. Answer is static for the same reason.
        UIManager::CreateConfirmAlert(Format(question, AsTyped(mRecord->Other().Name)),
                                      [record = mRecord, send] { Answer(record, send); });
    }

    // The record is marked in the callback and not at the tap, so its buttons stay until the
    // request has been dealt with.
    static void Answer(const Ref<FriendRecord>& record, Send send) {
        (Friendship().*send)(record->Other().Uuid, [record] { MarkHandled(*record); });
    }

    // A new list may have come meanwhile.
    static void MarkHandled(const FriendRecord& record) {
        // Matches by type and alliance, because the record held here may no longer be an object of
        // the current list. The type is needed, since two alliances may have asked each other:
        // agreeing to their request must not mark his own as handled.
        for (const Ref<FriendRecord>& each : Friendship().ApplyRecords)
            if (each->Type == record.Type && each->Other().Uuid == record.Other().Uuid) each->Handle = true;
        // Changing Handle tells nobody. This makes the open list redraw its rows without the
        // buttons, and makes the page behind it look at its red dot again.
        Friendship().RecordsObservable.OnNext(static_cast<int32_t>(Friendship().ApplyRecords.size()));
    }

    Ref<FriendRecord> mRecord;
    Ref<AdvancedImage> mFlag;
    Ref<StyledText> mName, mDescription, mTime;
    Ref<Node> mAgreeButton, mRefuseButton, mCancelButton;
};

class AllianceFriendApplyRecordView : public UIAlertBody {
    void OnBind(Binder& node) override { node("m_layerContent", mRecords)("m_lblDesc", mEmptyHint); }

    void OnInitializeComponent() override {
        // The table and the hint for an empty list are redrawn together, so they always agree.
        auto show = [this] {
            ShowRows<AllianceFriendApplyRecordCell>(mRecords, Friendship().ApplyRecords);
            mEmptyHint->SetActive(Friendship().ApplyRecords.empty());
        };
        Friendship().RecordsObservable.Subscribe({this, show}).AddTo(Disposables());
        // The observable reports only later changes, so the records already there are shown by
        // hand.
        show();
    }

    Ref<TableView> mRecords;
    Ref<Node> mEmptyHint;
};

class AllianceFriendView : public UIActionBarBaseView {
public:
    void ShowView() {
        auto showDot = [this] { mRedDot->SetActive(Friendship().HasRedPoint()); };
        // Subscribed before the requests below, so that their answer isn't missed.
        Friendship().RecordsObservable.Subscribe({this, showDot}).AddTo(Disposables());
        Friendship().UpdateAllianceFriendInfo();
        // Asks at once, too: the red dot and Search need the records.
        Friendship().FriendApplyingUuid.Subscribe([] { Friendship().SendFriendApplyList(); }).AddTo(Disposables());
        // Calls OnFriend at once with the present value: if the alliance already has a friend,
        // this page gives way to the friend's page immediately.
        Friendship().FriendUuid.Subscribe({this, &AllianceFriendView::OnFriend}).AddTo(Disposables());
    }

private:
    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString("friend_alliance_title"));
    }
    void OnCLickedHelpItem() override { GameHelpSpec::ShowSingleFAQByHelpLinkId(45250); }

    void OnBind(Binder& node) override {
        node("Bottom/BtnApply", &AllianceFriendView::Search)("Bottom/RecordList/RedPoint", mRedDot);
        // The list opens without waiting for the reply. It shows the records known so far and
        // redraws itself when new ones arrive.
        node("Bottom/RecordList", [] {
            Friendship().SendFriendApplyList();
            OpenAlert<AllianceFriendApplyRecordView>();
        });
    }

    void OnFriend(const std::string& uuid) {
        // Empty means that there is still no friend, which is the normal case on opening, and the
        // page stays.
        if (uuid.empty()) return;
        // This page goes first, so that it doesn't lie under the friend's page when he comes back
        // from there.
        Close();
        Friendship().OpenFriendAllianceView(Friendship().CanOperationFriend());
    }

    // There are three outcomes: a hint if a friend has been found, the search if no application is
    // open, and otherwise a toast about the one that is.
    void Search() {
        if (!Friendship().FriendUuid.Value().empty()) return ToastOf("friend_alliance_find_tips");
        const std::string& askedAllianceId = Friendship().FriendApplyingUuid.Value();
        if (askedAllianceId.empty()) {
            OpenAlert<AllianceFriendSearch>();
            return;
        }
        // The application is known only by its id, so the name is looked up in the records. If
        // they haven't arrived or don't contain it, the toast below does without a name.
        for (const Ref<FriendRecord>& record : Friendship().ApplyRecords)
            if (record->Type == FriendRecord::ShowType::Apply && record->Asked.Uuid == askedAllianceId)
                return ToastOf("friend_alliance_4", AsTyped(record->Asked.Name));  // "You are still waiting for the..."
        ToastOf("friend_alliance_applying");
    }

    Ref<Node> mRedDot;
};

}  // namespace

void AllianceSystem::ShowAllianceFriendView() { Alliances::OpenView<AllianceFriendView>()->ShowView(); }
