#pragma once
// The input field for an alliance's name or tag. It asks the server whether the text is free, and shows the answer.

#include <set>

#include "ui/core/UIObject.h"

class AllianceNameField : public UIItem {
public:
    enum class Kind { Name, Tag };

    // Empties it. The listener is told now, and after each change, whether the text may be used.
    void Reset(Kind kind, Callback<bool> onVerdict);
    const std::string& GetText() const;

private:
    enum class Verdict { None, Accepted, Refused };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTyped(const std::string& text);
    void OnChecked(const std::string& text, bool isFree);
    bool IsWorthAsking(const std::string& text) const;
    void ShowVerdict(Verdict verdict);

    Kind mKind{};
    Callback<bool> mOnVerdict;
    std::set<std::string> mTakenNames;
    Ref<InputField> mInput;
    Ref<StyledText> mHint, mRule;
    Ref<Node> mAcceptedMark, mRefusedMark;
};
