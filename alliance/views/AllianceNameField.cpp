/*
 * Checks a typed name or tag in two steps: first by local rules for length, blanks and names
 * already known to be taken, then by asking the server. Each change of the input withdraws the
 * last verdict, and only a positive answer for the text still in the field accepts it. Reset must
 * come before any typing, because it supplies the kind and the listener that every verdict is
 * reported to.
 */
#include "alliance/views/AllianceNameField.h"

#include "alliance/views/AllianceViewParts.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"

namespace {
constexpr size_t minNameLength = 3, maxNameLength = 20, tagLength = 3;
}

void AllianceNameField::OnBind(Binder& node) {
    node("Row/NameInput", mInput)("Row/NameInput/Placeholder", mHint)("NoteText", mRule);
    node("Row/StateNode/OkSpr", mAcceptedMark)("Row/StateNode/NoSpr", mRefusedMark);
}

void AllianceNameField::OnInitializeComponent() {
    mInput->onValueChanged.AddListener({this, &AllianceNameField::OnTyped});
    mInput->onValidateInput = [](const std::string& text, int, char32_t added) -> char32_t {
        // Returning 0 drops the character. The limit of 20 applies to tags as well here;
        // IsWorthAsking then refuses a tag that isn't exactly 3 long.
        const bool isPlain = added == ' ' || IsLetter(added) || IsDigit(added);
        return isPlain && text.size() < maxNameLength ? added : 0;
    };
}

void AllianceNameField::Reset(Kind kind, Callback<bool> onVerdict) {
    mKind = kind;
    mOnVerdict = std::move(onVerdict);
    mHint->SetText(kind == Kind::Tag ? Lang::GetString("alliance_abbr_hint") : Lang::GetString("alliance_name_hint"));
    mInput->SetText("");
    ShowVerdict(Verdict::None);
}

const std::string& AllianceNameField::GetText() const { return mInput->GetText(); }

bool AllianceNameField::IsWorthAsking(const std::string& text) const {
    const size_t minLength = mKind == Kind::Tag ? tagLength : minNameLength;
    const size_t maxLength = mKind == Kind::Tag ? tagLength : maxNameLength;
    // Sizes are in bytes. Three spaces have the right length for a tag but are refused, as nothing
    // is left after trimming.
    return text.size() >= minLength && text.size() <= maxLength && !Trim(text).empty() && !mTakenNames.contains(text);
}

void AllianceNameField::OnTyped(const std::string& text) {
    if (!IsWorthAsking(text)) return ShowVerdict(Verdict::Refused);
    ShowVerdict(Verdict::None);
    AllianceManager& manager = Alliances::System().AllianceMgr;
    const AllianceManager::OnChecked onChecked(this, &AllianceNameField::OnChecked);
    if (mKind == Kind::Tag)
        manager.RequestCheckAllianceAbbrName(text, onChecked);
    else
        manager.RequestCheckAllianceName(text, onChecked);
}

void AllianceNameField::OnChecked(const std::string& text, bool isFree) {
    if (!isFree) mTakenNames.insert(text);
    // Answers may arrive after further typing. A late one is still remembered if the text is
    // taken, but it doesn't touch the verdict on the current text.
    if (text == GetText()) ShowVerdict(isFree ? Verdict::Accepted : Verdict::Refused);
}

void AllianceNameField::ShowVerdict(Verdict verdict) {
    mAcceptedMark->SetActive(verdict == Verdict::Accepted);
    mRefusedMark->SetActive(verdict == Verdict::Refused);
    const char* rule = mKind == Kind::Tag ? "alliance_abbr_rule" : "alliance_name_rule";
    mRule->SetText(Lang::GetString(mTakenNames.contains(GetText()) ? "alliance_error_taken" : rule));
    mOnVerdict(verdict == Verdict::Accepted);
}
