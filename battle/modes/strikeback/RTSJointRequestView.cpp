/*
 * Lists the members who can lend heroes, and lets the player write to one of them, look at the
 * heroes lent and give them back. A button press changes no data here: it sends a command through
 * StrikeBacks(), the reply changes RequestDatas, and RequestsChanged makes the view fill its rows
 * again. The one exception is the end of a loan, where the row itself empties the list and
 * redraws. The alert needs its Launch with the member's uid before anything is sent.
 */
#include "battle/modes/strikeback/RTSJointRequestView.h"

#include "app/specs/SmallSpecs.h"
#include "battle/modes/strikeback/RTSStrikeBackContainer.h"
#include "engine/text/Utf.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "heroes/views/HeroCardSmall.h"
#include "player/models/PlayerModel.h"
#include "player/profile/PlayerInfoBtnView.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemPresenter.h"
#include "ui/richtext/AsTyped.h"

namespace {

// ---- asking ----

class RTSJointRequestSendView : public UIAlertBody {
public:
    void Launch(const std::string& uid) { mMemberUid = uid; }

private:
    static constexpr const char* defaultMessage = "rts_war_game_request_default";  // translated for each reader
    static constexpr int32_t maxMessageLength = 80;                                // in UTF-16 units

    // The player's own Uid is part of the key, so two accounts on one device each keep their own
    // last message.
    static std::string MessageKey() { return "RTSJointRequestMsg" + Me().Uid; }

    void OnBind(Binder& node) override {
        node("m_nameNode", mInput)("m_msgLabel", mCharactersLeft)("m_okBtn", &RTSJointRequestSendView::OnSend);
    }

    void OnInitializeComponent() override {
        const std::string lastMessage = UserDefaultSecured::GetStringForKey(MessageKey());
        mInput->onValidateInput = [](const std::string&, int, char32_t typed) { return RefuseEmojiAndBreaks(typed); };
        mInput->onValueChanged.AddListener({this, [this](const std::string&) { OnValueChanged(); }});
        // What is stored may be the text's key instead of a text, so it is translated again here.
        // A player who switches the language then sees the default in the new one.
        mInput->SetText(lastMessage.empty() || lastMessage == defaultMessage ? Lang::GetString(defaultMessage)
                                                                             : lastMessage);
        OnValueChanged();
    }

    void OnValueChanged() {
        // The cast keeps the subtraction signed. 75 units leave 5, 80 leave 0 and still show a
        // number, 81 give -1 and blank the label. A character outside the basic plane takes two
        // units.
        const int32_t left = maxMessageLength - static_cast<int32_t>(Utf16Length(mInput->GetText()));
        mCharactersLeft->SetText(left >= 0 ? Lang::GetString("rts_war_game_request_left", left) : "");
    }

    void OnSend() {
        const std::string text = mInput->GetText();
        // An untouched default is turned back into its key, both for the server and for the saved
        // copy. The comparison works because the field was filled with the same translation.
        const std::string message = text.empty() || text == Lang::GetString(defaultMessage) ? defaultMessage : text;
        if (!text.empty()) {  // else his last message is kept for the next time
            UserDefaultSecured::SetStringForKey(MessageKey(), message);
            UserDefaultSecured::Flush();
        }
        StrikeBacks()->SendRequestHero(mMemberUid, message);
        CloseAlert();
        ToastOf("rts_war_game_request_send");
    }

    std::string mMemberUid;
    Ref<InputField> mInput;
    Ref<StyledText> mCharactersLeft;
};

// ---- a member ----

class RTSJointRequestHeroNode : public UIItem {
public:
    void Launch(const std::string& uid, const Ref<HeroCardInfo>& hero) {
        constexpr float cardSize = 84;
        mMemberUid = uid;
        mHeroUuid = hero->UUID;
        // Made once: a second Launch on the same node only gives the card a new hero, where
        // another AddSubitemToNode would add a second card.
        if (!mCard) mCard = AddSubitemToNode<ItemPresenter>(mCardPlace);
        mCard->SetContext(hero);
        mCard->SetContextScaleSize({cardSize, cardSize});
        // The row itself shows the time left.
        if (Ptr<HeroCardSmall> card = mCard->GetItemView<HeroCardSmall>()) card->HideHelpHeroTime();
    }

private:
    void OnBind(Binder& node) override {
        node("HeroNode", mCardPlace)("BtnDelete", [this] { StrikeBacks()->SendDeleteHelpHero(mMemberUid, mHeroUuid); });
    }

    std::string mMemberUid, mHeroUuid;
    Ref<Node> mCardPlace;
    Ref<ItemPresenter> mCard;
};

// In the largest unit: "3 days".
std::string RoughTime(int64_t seconds) {
    using namespace TimeHelper;
    // Whole units only, the rest is dropped: 100000 seconds are 1 day, 7000 are 1 hour.
    if (seconds >= ONE_DAY) return std::to_string(seconds / ONE_DAY) + Lang::GetString("blog_day");
    if (seconds >= ONE_HOUR) return std::to_string(seconds / ONE_HOUR) + Lang::GetString("blog_hour");
    // Less than a minute counts as 1, and so does a negative span, which a last login slightly
    // ahead of the clock gives.
    return std::to_string(std::max<int64_t>(seconds / ONE_MINUTE, 1)) + Lang::GetString(Lang::Minutes);
}

class RTSJointRequestCell : public UIItem {
public:
    void Binding(const Ref<StrikeBackRequestData>& data) {
        mMember = data;
        mHead->SetPlayerInfo(data->Uid, data->PicVer);
        mName->SetText(AsTyped(data->Name));
        mPower->SetText(std::to_string(data->Power));
        mLastLogin->SetText(data->Online
                                ? Lang::GetString(Lang::Online)
                                : Lang::GetString("reslevel_battle_time",
                                                  RoughTime(TimeHelper::GetWorldTimestampInSec() - data->OffLineTime)));
        mLastLogin->SetStyle(data->Online ? TextStyleEnum::KEL_Green_Small_ : TextStyleEnum::KEL_White_W2_Small_);
        ShowHeroes();
    }

private:
    void OnBind(Binder& node) override {
        node("NodePic", mHead)("NodePic/BtnPic", [this] { PlayerInfoBtnView::Open(mMember->Name, mMember->Uid); });
        node("Texts/mLabelName", mName)("Texts/mLabelPower", mPower)("Texts/mLabelLogin", mLastLogin);
        node("mBtnHelp", mAskButton, [this] { OpenAlert<RTSJointRequestSendView>()->Launch(mMember->Uid); });
        node("mNodeHeroes", mLentPart)("mNodeHeroes/mStackPanelHeroes", mLentHeroes);
        node("mNodeHeroes/mLabelHelpTime", mTimeLeft);
    }

    void ShowHeroes() {
        // Three states: with heroes lent, they are shown and the button is hidden; with none and
        // NotAsked, the button can be pressed; with none and another status, it stays visible but
        // disabled, under the other caption.
        const bool hasLent = !mMember->BorrowHero.empty();
        const bool canAsk = mMember->Status == StrikeBackRequestData::NotAsked;
        mLentPart->SetActive(hasLent);
        mAskButton->SetActive(!hasLent);
        mAskButton->SetInteractable(canAsk);
        // "Ask allies"
        mAskButton->SetButtonText(Lang::GetString(canAsk ? "rts_war_game_tab_2" : "rts_war_game_already_request"));
        ShowItems<RTSJointRequestHeroNode>(
            mLentHeroes, mMember->BorrowHero,
            [this](RTSJointRequestHeroNode& node, const Ref<HeroCardInfo>& hero) { node.Launch(mMember->Uid, hero); });
        // Without the Stop, a countdown from an earlier loan would go on and call OnLoanOver for a
        // row with nothing lent.
        if (hasLent)
            ShowTimeLeft();
        else
            mTimeLeft->Stop();
    }

    void ShowTimeLeft() {
        const int64_t end = mMember->BorrowHero.front()->HelpEndTime;  // a member lends all of them at once
        // A loan that is already over ends here at once. OnLoanOver empties the list before it
        // calls ShowHeroes, so the second pass finds nothing lent and doesn't come back here.
        if (end <= TimeHelper::GetWorldTimestampInMilliSec()) return OnLoanOver();
        mTimeLeft->Pattern = Lang::GetString("rts_war_game_help_hero_time");
        mTimeLeft->Write = &TimeSpec::SecondsToTimeString;
        mTimeLeft->UntilMs(end, {this, &RTSJointRequestCell::OnLoanOver});
    }

    void OnLoanOver() {
        StrikeBacks()->DeleteAllRequestHeros(mMember->Uid);
        mMember->BorrowHero.clear();  // the list may have got newer data than this row
        ShowHeroes();
    }

    Ref<StrikeBackRequestData> mMember;
    Ref<UIPlayerHead> mHead;
    Ref<StyledText> mName, mPower, mLastLogin;
    Ref<StyledButton> mAskButton;
    Ref<Node> mLentPart, mLentHeroes;
    Ref<CountdownLabel> mTimeLeft;
};

}  // namespace

void RTSJointRequestView::OnBind(Binder& node) { node("mLabelNone", mEmptyHint)("mNodeContent", mMembers); }

void RTSJointRequestView::OnInitializeComponent() {
    StrikeBacks()->RequestsChanged.Subscribe({this, &RTSJointRequestView::Launch}).AddTo(Disposables());
    Launch();
}

void RTSJointRequestView::Launch() {
    const RefList<StrikeBackRequestData>& lenders = StrikeBacks()->RequestDatas;
    mEmptyHint->SetActive(lenders.empty());
    ShowRows<RTSJointRequestCell>(mMembers, lenders);
}
