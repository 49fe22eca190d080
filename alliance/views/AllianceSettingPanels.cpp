// The panels of the alliance's settings. Each shows the values from when it was opened.

#include "alliance/views/AllianceNameField.h"
#include "alliance/views/AllianceViewParts.h"
#include "config/general/LanguageTables.h"
#include "engine/text/Parse.h"
#include "player/config/DataConfigModel.h"
#include "player/profile/ChangePlayerName.h"
#include "ui/alerts/ToastOf.h"
#include "ui/richtext/AsTyped.h"

namespace {

AllianceSettingManager& CorpsSettings() { return Alliances::System().Setting; }

// ---- the declaration ----

class ACSloganPanel : public UIItem {
    void OnBind(Binder& node) override {
        node("AnnounceInput", mInput)("Bottom/m_btnEdit", mEditButton, [this] { SetEditing(true); });
        node("Bottom/m_btnSave", mSaveButton, &ACSloganPanel::Save);
    }

    void OnInitializeComponent() override {
        Alliances::AllowLongText(mInput);
        // The flag has to be set before SetEditing, which reads it and then keeps both buttons
        // off. Nothing in this panel clears it again, so opening the panel anew leaves them off as
        // well.
        const auto onUnderReview = [this] {
            mIsUnderReview = true;
            mSaveButton->SetButtonText(Lang::GetString(4100006));  // "Being reviewed"
            SetEditing(false);
        };
        NickNamePanelCommand::WhenUnderReview(NickNamePanelCommand::ExamineType::enumTypeAllianceDeclaration,
                                              {this, onUnderReview});
    }

    void OnShow() override {
        mInput->SetText(Alliances::Mine().Intro);
        mLastSlogan = mInput->GetText();  // an older, longer text is only cut if he changes it
        SetEditing(false);
    }

    // At most one of the two buttons can be tapped: Edit while the input is locked, Save while it
    // is open. During a review it is neither.
    void SetEditing(bool isEditing) {
        mInput->SetInteractable(isEditing);
        mEditButton->SetInteractable(!isEditing && !mIsUnderReview);
        mSaveButton->SetInteractable(isEditing && !mIsUnderReview);
    }

    void Save() {
        SetEditing(false);
        const std::string text = mInput->GetText();
        // An unchanged text isn't sent. mLastSlogan moves on only in the callback, so until that
        // has run the old text still counts as the saved one.
        if (text != mLastSlogan)
            CorpsSettings().ChangeAllianceAnnouncement(text, {this, [=, this] { mLastSlogan = text; }});
    }

    std::string mLastSlogan;
    bool mIsUnderReview = false;
    Ref<InputField> mInput;
    Ref<StyledButton> mEditButton, mSaveButton;
};

// ---- who may join ----

// The requirements for applicants.
class ACHQLevelPanel : public UIItem {
public:
    // Sets the state that later input is compared with, so it must be called with values the
    // server holds. mSaved comes first because OnTyped compares against it.
    void ShowRequirements(int64_t level, int64_t power) {
        mSaved = {level, power};
        mLevel->SetText(std::to_string(level));
        mPower->SetText(std::to_string(power));
        OnTyped();
    }

private:
    struct Requirements {
        int64_t Level = 0, Power = 0;
        bool operator==(const Requirements&) const = default;
    };

    void OnBind(Binder& node) override {
        node("Level/Input", mLevel)("Power/Input", mPower)("BtnSave", mSaveButton, &ACHQLevelPanel::Save);
    }

    void OnInitializeComponent() override {
        // Ten digits can exceed the range of int32_t, which is why the inputs are read as int64_t
        // and limited before they are narrowed in Save.
        mPower->SetCharacterLimit(10);
        for (const auto& input : {mLevel, mPower}) {
            input->SetContentType(InputField::ContentType::IntegerNumber);
            input->onValueChanged.AddListener({this, &ACHQLevelPanel::OnTyped});
        }
    }

    static int64_t NumberIn(Ptr<InputField> input) {
        // A minus sign can be typed in an integer field, so a negative number is raised to 0: -5
        // counts as 0.
        return std::max<int64_t>(NumberOrZero<int64_t>(input->GetText()), 0);
    }
    Requirements Typed() const { return {NumberIn(mLevel), NumberIn(mPower)}; }
    // Numbers are compared, not texts. Typing a saved value again turns the button off, as there
    // is nothing to save.
    void OnTyped() { mSaveButton->SetInteractable(Typed() != mSaved); }

    void Save() {
        // The server sends these limits among the values for gifts.
        const AllianceRecruitConfig& limits = Tuning().AllianceGift;
        // The limit is applied in 64 bits and the result is narrowed afterwards. With a limit of
        // 30, a typed 45 is sent as 30; narrowing first could turn a large input into a wrong
        // number.
        const auto level = static_cast<int32_t>(std::min<int64_t>(Typed().Level, limits.RecruitMaxLevel));
        const auto power = static_cast<int32_t>(std::min<int64_t>(Typed().Power, limits.RecruitMaxPower));
        mSaveButton->SetInteractable(false);
        // On failure the button comes back if the input still differs from the saved values. On
        // success the sent values become the saved ones and are written into the inputs, so a
        // number above its limit is replaced by the limit.
        auto onEnd = [=, this](bool isSaved) {
            if (!isSaved) return OnTyped();
            UIManager::CreateCommonIconToast(Lang::GetString(115520));  // "The requirements were saved."
            ShowRequirements(level, power);
        };
        CorpsSettings().RequestChangeCorpsRequirements(level, power, {this, onEnd});
    }

    Requirements mSaved;
    Ref<InputField> mLevel, mPower;
    Ref<StyledButton> mSaveButton;
};

class ACOpenRecruitmentPanel : public UIItem {
    void OnBind(Binder& node) override {
        node("Top/BtnToggle", mSwitch, &ACOpenRecruitmentPanel::Toggle)("Requirements", mHQLevelPanel);
    }

    void OnShow() override {
        // A reply that is still awaited from an earlier visit must not keep the switch locked.
        mCanClickToggle = true;
        ShowState(Alliances::Mine().Recruit == 1);
    }

    // Requirements matter only while the alliance isn't open to all, so their panel is hidden
    // otherwise. They are refilled from the alliance in both cases, which discards numbers that
    // were typed but not saved.
    void ShowState(bool isOpen) {
        mIsOpenToAll = isOpen;
        Alliances::ShowIcon(mSwitch, isOpen ? "S_kaiguananniu_on" : "S_kaiguananniu_off");
        mHQLevelPanel->SetActive(!isOpen);
        mHQLevelPanel->ShowRequirements(Alliances::Mine().CastleRestriction, Alliances::Mine().PowerRestriction);
    }

    void Toggle() {
        if (!mCanClickToggle) return;
        mCanClickToggle = false;  // until the reply
        // The wanted state is fixed at the tap. The switch itself doesn't move until the server
        // agrees; on a refusal it only becomes usable again.
        auto onEnd = [this, wanted = !mIsOpenToAll](bool isChanged) {
            mCanClickToggle = true;
            if (isChanged) ShowState(wanted);
        };
        CorpsSettings().RequestChangeRecruit(!mIsOpenToAll, {this, onEnd});
    }

    bool mIsOpenToAll = true;
    bool mCanClickToggle = true;
    Ref<AdvancedImage> mSwitch;
    Ref<ACHQLevelPanel> mHQLevelPanel;
};

// ---- the name and the tag ----

class ACNamePanel : public UIItem {
public:
    explicit ACNamePanel(AllianceNameField::Kind kind) : mKind(kind) {}

private:
    bool IsTag() const { return mKind == AllianceNameField::Kind::Tag; }
    void OnBind(Binder& node) override {
        node("NameNode", mField)("BtnConfirm", mConfirmButton, &ACNamePanel::Confirm);
    }

    void OnShow() override {
        // Reset reports false at once, so the button starts disabled and is enabled only while the
        // field's text is accepted.
        mField->Reset(mKind, {mConfirmButton, &IconNumberButton::SetInteractable});
        Alliances::ShowPrice(mConfirmButton, Price());
    }
    // A tag is free while AbbrRename is 0 and costs K2 afterwards. The name costs K1 at each
    // change.
    int32_t Price() const {
        if (!IsTag()) return Alliances::Costs().K1;
        const bool isFree = Alliances::Mine().AbbrRename == 0;
        return isFree ? 0 : Alliances::Costs().K2;
    }

    void Confirm() {
        // OnShow doubles as the end of a change: it empties the field, which disables the button,
        // and works out the price again, as a free change of the tag may now be used up.
        const Callback<> reset(this, &ACNamePanel::OnShow);
        if (IsTag())
            CorpsSettings().ChangeAllianceAbbrName(mField->GetText(), reset);
        else
            CorpsSettings().ChangeAllianceName(mField->GetText(), reset);
    }

    const AllianceNameField::Kind mKind;
    Ref<AllianceNameField> mField;
    Ref<IconNumberButton> mConfirmButton;
};

// ---- the language ----

class UpdateAllianceLangCell : public UIItem {
public:
    void Binding(int32_t language) {
        // The alliance keeps its language as text, so the number is turned into text once and
        // IsCurrent can compare the two directly. The number also serves as the key of the
        // language's name.
        mLanguage = std::to_string(language);
        mName->SetText(Lang::GetString(language));
        mTick->SetActive(IsCurrent());
    }

private:
    bool IsCurrent() const { return Alliances::Mine().Language == mLanguage; }
    void OnBind(Binder& node) override { node("", &UpdateAllianceLangCell::Choose)("Box/Tick", mTick)("Text", mName); }

    void Choose() {
        auto onChanged = [this] {
            // The reply doesn't change the language. The alliance's update does, and the server sends it first.
            // "The alliance's language is now {0}."
            if (IsCurrent()) UIManager::CreateCommonIconToast(Lang::GetString(115239, mName->GetText()));
        };
        // Choosing the current language sends nothing, and so shows no toast either.
        if (!IsCurrent()) CorpsSettings().ChangeAllianceLanguage(mLanguage, {this, onChanged});
    }

    std::string mLanguage;
    Ref<Node> mTick;
    Ref<StyledText> mName;
};

class ACCorpsLanguagePanel : public UIItem {
    void OnBind(Binder& node) override { node("Languages", mRows); }
    void OnInitializeComponent() override {
        // Each update of the alliance rebuilds the rows, which moves the tick to the new language.
        MessageBroker::Receive<MsgAllianceUpdate>({this, &ACCorpsLanguagePanel::OnShow}).AddTo(Disposables());
    }

    void OnShow() override {
        std::vector<int32_t> languages;
        for (int32_t i = 0; i < LanguageConfig::DataCount(); ++i)
            languages.push_back(LanguageConfig::LineAt(i)->Lang_Id);
        ShowItems<UpdateAllianceLangCell>(mRows, languages);
    }

    Ref<Node> mRows;
};

// ---- the titles of the ranks ----

class ChangeRankTitleCell : public UIItem {
public:
    Callback<> OnInput;

    void InitData(int32_t rank) {
        // "Recruit", "Soldier", "Veteran", "Officer", "Leader".
        static constexpr const char* usualTitles[] = {"115100", "115101", "115102", "rts_name_20020", "115104"};
        // Ranks run from 1 to 5 and the arrays from 0, so rank 5 reads index 4. An empty custom
        // name means that the rank bears its usual title.
        mCustomName = Alliances::Mine().RankNames[rank - 1];
        Alliances::ShowIcon(mIcon, AllianceMemberCtrl::GetRankIcon(rank));
        mTitle->SetText(mCustomName.empty() ? Lang::GetString(usualTitles[rank - 1]) : AsTyped(mCustomName));
        mInput->SetText("");
        // The mark is hidden after the input is emptied, so it stays hidden even if emptying
        // counts as a change.
        mMark->SetActive(false);
    }
    // The length is in bytes: a single Chinese character is long enough.
    bool IsChange() const {
        // With UTF-8, "ab" is too short and "abc" passes; three Chinese characters take 9 bytes
        // and pass, four take 12 and don't.
        constexpr size_t minLength = 3, maxLength = 10;
        const size_t length = mInput->GetText().size();
        return length >= minLength && length <= maxLength;
    }
    // Falls back to the title in force, so a row left empty or with an unusable length keeps what
    // it had. For a rank without a custom name that is an empty text.
    std::string GetChangeName() const { return IsChange() ? mInput->GetText() : mCustomName; }

private:
    void OnBind(Binder& node) override { node("Icon", mIcon)("Title", mTitle)("Input", mInput)("State/Mark", mMark); }
    void OnInitializeComponent() override {
        mInput->onValueChanged.AddListener({this, &ChangeRankTitleCell::OnInputChange});
    }

    void OnInputChange() {
        // The mark appears with the first change and then shows whether the text would be used.
        // OnInput comes last and lets the panel judge all rows again.
        mMark->SetActive(true);
        Alliances::ShowIcon(mMark, IsChange() ? "S_lvduigou" : "S_hongcha");
        OnInput();
    }

    std::string mCustomName;
    Ref<AdvancedImage> mIcon, mMark;
    Ref<StyledText> mTitle;
    Ref<InputField> mInput;
};

class ACCorpsRankTitlePanel : public UIItem {
    void OnBind(Binder& node) override {
        node("RankList", mRanks)("m_rankBtn", mModifyButton, &ACCorpsRankTitlePanel::Modify);
    }

    void OnShow() override {
        // The leader's rank is listed first. Modify relies on this descending order.
        mRows = ShowItems<ChangeRankTitleCell>(mRanks, std::array{5, 4, 3, 2, 1}, [this](auto& cell, int32_t rank) {
            cell.InitData(rank);
            cell.OnInput = {this, &ACCorpsRankTitlePanel::OnInput};
        });
        OnInput();
    }

    // One usable row is enough. Rows with an unusable text don't block the button, as Modify sends
    // their old titles.
    void OnInput() { mModifyButton->SetInteractable(std::ranges::any_of(mRows, &ChangeRankTitleCell::IsChange)); }

    void Modify() {
        std::array<std::string, 5> titles;
        // The rows run from rank 5 down to 1 and the titles from 1 up to 5, so the array is filled
        // from its end: the first row goes to titles[4], the last to titles[0]. This matches the
        // index rank - 1 in InitData.
        std::ranges::transform(mRows, titles.rbegin(), &ChangeRankTitleCell::GetChangeName);
        // OnShow reads the titles again and empties the inputs, which turns the button off until
        // something new is typed.
        auto onChanged = [this] {
            OnShow();
            ToastOf(115123);  // "The ranks have their new titles."
        };
        CorpsSettings().ChangeAllianceRankName({this, onChanged}, titles);
    }

    Ref<Node> mRanks;
    RefList<ChangeRankTitleCell> mRows;
    Ref<StyledButton> mModifyButton;
};

}  // namespace

// A setting without a panel of its own gives nullptr, so the caller has to test the result.
Ref<UIItem> Alliances::MakeSettingPanel(EnumAllianceSetting setting) {
    using enum EnumAllianceSetting;
    if (setting == Intro) return Make<ACSloganPanel>();
    if (setting == Recruit) return Make<ACOpenRecruitmentPanel>();
    if (setting == AllianceName) return Make<ACNamePanel>(AllianceNameField::Kind::Name);
    if (setting == ShortName) return Make<ACNamePanel>(AllianceNameField::Kind::Tag);
    if (setting == Language) return Make<ACCorpsLanguagePanel>();
    if (setting == RankName) return Make<ACCorpsRankTitlePanel>();
    return nullptr;
}
