// What the king decides for his kingdom: its name, when the next war begins, and his notice.

#include "app/specs/GameHelpSpec.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/kingdom/throne/ThroneTabs.h"

using Kingdom::TheKingdom, Kingdom::TheThrone;

namespace {

// ---- the kingdom's name ----

// The server checks whether a name is available. Only its reply for the name that is in the field now counts.
class BigThroneChangeNameView : public UIAlertBody {
    void OnBind(Binder& node) override {
        node("TipText2", mTipText);
        node("Name/InputField", mInputField);
        node("Name/InputField/Placeholder", mPlaceholder);
        node("Name/State/OKImage", mFreeMark);
        node("Name/State/ErrorImage", mTakenMark);
        node("Bottom/ChangeNameButton", mChangeNameButton, &BigThroneChangeNameView::Confirm);
    }

    void OnInitializeComponent() override {
        // "A king can rename his kingdom once.", "No other kingdom may have the new name, and the..."
        mTipText->SetText(Lang::GetString("110029") + " " + Lang::GetString("110169"));
        // The present name is only a hint in the field, not a text that would have to be checked.
        mPlaceholder->SetText(AsTyped(TheThrone().GetKindomName()));
        mInputField->onValueChanged.AddListener({this, &BigThroneChangeNameView::AskIfNameIsFree});
        // Nothing has been checked yet, so the button stays off until the server has called a name
        // free.
        ShowState(/*isFree=*/false);
    }

    // The marks and the button change only here and together, so a name can be confirmed only
    // while it is shown as free.
    void ShowState(bool isFree) {
        mFreeMark->SetActive(isFree);
        mTakenMark->SetActive(!isFree);
        mChangeNameButton->SetInteractable(isFree);
    }

    void AskIfNameIsFree() {
        const std::string name = mInputField->GetText();
        // The last answer was for another text. Without this step the king could confirm an
        // unchecked name while its reply is still on the way.
        ShowState(/*isFree=*/false);
        const auto onChecked = [this, name](bool isFree) {
            // If he types "Ab" and then "Abc", the reply for "Ab" finds "Abc" in the field and is
            // dropped, whichever reply comes first.
            if (name == mInputField->GetText()) ShowState(isFree);
        };
        TheThrone().RequestNameCheck(name, {this, onChecked});
    }

    void Confirm() {
        // Taken once and copied through both alerts, so the name that is sent is the one that the
        // king was asked about.
        const std::string name = mInputField->GetText();
        const auto change = [this, name] {
            // The alert closes as soon as the request is sent and doesn't wait for an answer.
            TheThrone().SendChangeKindomName(name);
            CloseAlert();
        };
        // The second of two questions. Only when both are confirmed does change run, because a
        // king can rename his kingdom just once.
        const auto askAgain = [this, change] {
            UIManager::CreateConfirmAlert(Lang::GetString("110033"), {this, change});  // "The name can't be changed..."
        };
        // "Name the kingdom {0}?"
        UIManager::CreateConfirmAlert(Lang::GetString("110032", AsTyped(name)), {this, askAgain});
    }

    Ref<StyledText> mTipText, mPlaceholder;
    Ref<InputField> mInputField;
    Ref<Node> mFreeMark, mTakenMark;
    Ref<StyledButton> mChangeNameButton;
};

// ---- when the next war begins ----

struct WarTimeOffer {
    // The time is kept as text, so the list and the last question show it in the same form.
    std::string Id, Time;
};

class BigMapSetTimeCell : public UIItem {
public:
    Callback<std::string> OnPick;
    void Binding(const WarTimeOffer& offer, bool isChosen) {
        // The tap handler reads this id when it runs, so it reports the offer that was bound last.
        mOfferId = offer.Id;
        mTimeText->SetText(Lang::GetString("throneopt_time_open", offer.Time));
        mTick->SetActive(isChosen);
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { OnPick(mOfferId); });
        node("SetTime", mTimeText);
        node("SetTimeBtn/Gou", mTick);
    }

    std::string mOfferId;
    Ref<StyledText> mTimeText;
    Ref<Node> mTick;
};

// Lets the king choose one of the server's times. The offers are copied once on opening; mChosen
// holds the id of the ticked one, and each tap draws the rows again.
class BigMapSetTimeView : public UIAlertBody {
    static std::string TimeText(int32_t time) { return TimeHelper::GetGameSampleTimeHHMMSSString(time); }

    void OnBind(Binder& node) override {
        node("Desc", mDescription);
        node("TimeScrollLayer", mTable);
        node("Bottom/mBtnConfirm", &BigMapSetTimeView::OnClickConfirm);
    }

    void OnInitializeComponent() override {
        // Used only within this method. Each reply brings a new model, so what the view needs
        // later is copied into mOffers.
        const ThroneTimeModel& times = TheKingdom().ThroneTimeModel;
        // "Choose before {0}. Otherwise the war begins at {1}."
        mDescription->SetText(
            Lang::GetString("throneopt_time_desc3", TimeText(times.EndSetTime), TimeText(times.DefaultSetTime)));
        for (const auto& [id, time] : times.SetTimeList) mOffers.push_back({id, TimeText(time)});
        // The first offer is ticked from the start. Without offers nothing is chosen, and
        // confirming only shows the toast.
        if (!mOffers.empty()) mChosen = mOffers.front().Id;
        Refresh();
    }

    void Refresh() {
        ShowRows<BigMapSetTimeCell>(mTable, mOffers, [this](BigMapSetTimeCell& cell, const WarTimeOffer& offer) {
            cell.OnPick = {this, &BigMapSetTimeView::OnClickOffer};
            cell.Binding(offer, offer.Id == mChosen);
        });
    }

    void OnClickOffer(std::string id) {
        // A tap on the ticked offer takes the choice back; a tap on another one moves the tick
        // there.
        mChosen = id == mChosen ? "" : id;
        Refresh();
    }

    void OnClickConfirm() {
        // Looks the offer up again because the question needs its time. After a choice has been
        // taken back no offer matches, so the king gets a toast and nothing is sent.
        const auto chosen = std::ranges::find(mOffers, mChosen, &WarTimeOffer::Id);
        if (chosen == mOffers.end()) return ToastOf("shelves_unselect");
        // The id is copied for the request. Unlike the change of name, this alert closes only in
        // the request's callback.
        const auto send = [this, id = mChosen] { TheThrone().SendSetTime(id, {this, [this] { CloseAlert(); }}); };
        UIManager::CreateConfirmAlert(Lang::GetString("throneopt_time_set_tip", chosen->Time), {this, send});
    }

    Ref<StyledText> mDescription;
    Ref<TableView> mTable;
    std::vector<WarTimeOffer> mOffers;
    std::string mChosen;
};

// ---- his notice ----

class BigThroneAnnouncementView : public BigThroneTab {
public:
    // What the king is typing stays, whatever else changes meanwhile.
    void Fill() override {
        // ThroneInfo must exist by now: it is used without a test.
        const std::string& announce = TheKingdom().ThroneInfo->Announce;
        const bool isKing = TheThrone().IsOfficerKingAndInLookSelfServer();
        mEdit->SetActive(isKing);
        mRead->SetActive(!isKing);
        // The reading text shows a substitute when there is no notice. The input field below gets
        // the notice as it is, since the king edits it.
        mAnnounceText->SetText(announce.empty() ? Lang::GetString("kings_announcement_none") : AsTyped(announce));
        // mSaved is the last notice that was put into the field or saved from it. With "A" saved
        // and "AB" typed, a refill with "A" ends here and keeps "AB"; only a different notice, say
        // "C", replaces the king's text.
        if (!isKing || mSaved == announce) return;
        mSaved = announce;
        mInputField->SetText(announce);
        // Has to follow SetText: if that raises onValueChanged, the listener switches the button
        // on although nothing is unsaved.
        mEditButton->SetInteractable(false);
    }

private:
    void OnBind(Binder& node) override {
        node("Title/InfoButton", [] { GameHelpSpec::ShowHelpTips(Lang::GetString("kings_announcement_tips")); });
        node("Read", mRead);
        node("Read/Viewport/Content/AnnounceText", mAnnounceText);
        node("Edit", mEdit);
        node("Edit/InputField", mInputField);
        node("Edit/Bottom/EditButton", mEditButton, &BigThroneAnnouncementView::Save);
    }

    void OnInitializeComponent() override {
        mEditButton->SetInteractable(false);
        // Any change switches the button on, even one that leads back to the saved text. The texts
        // are compared only after saving.
        mInputField->onValueChanged.AddListener({this, [this] { mEditButton->SetInteractable(true); }});
    }

    void Save() {
        const std::string text = mInputField->GetText();
        const auto whenSaved = [this, text] {
            // Remembered so that the next Fill, which brings the same notice back, doesn't
            // overwrite what the king has typed since.
            mSaved = text;
            // The king may type on while the request is under way. If "A" was sent and the field
            // now says "AB", the button stays on for the rest.
            mEditButton->SetInteractable(mInputField->GetText() != text);
        };
        TheThrone().SendAnnounce(text, {this, whenSaved});
    }

    Ref<Node> mRead, mEdit;
    Ref<StyledText> mAnnounceText;
    Ref<InputField> mInputField;
    Ref<StyledButton> mEditButton;
    std::string mSaved;
};

}  // namespace

void Kingdom::ShowNameChange() { OpenAlert<BigThroneChangeNameView>(); }
void Kingdom::ShowWarTimeChoice() { OpenAlert<BigMapSetTimeView>(); }
Ref<BigThroneTab> Kingdom::AnnouncementTab() { return Make<BigThroneAnnouncementView>(); }
