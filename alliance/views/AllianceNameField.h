#pragma once
// Where an alliance's name or tag is typed. The server is asked whether it is free, and a mark says so.

#include <set>

#include "ui/core/UIObject.h"

class AllianceNameField : public UIItem {
public:
    enum class Kind { Name, Tag };

    AllianceNameField() { SetAsset("alliancesystem"); }
    // Empties it. The listener hears, at once too, whether the text that it shows may be used.
    void Reset(Kind kind, Callback<bool> onVerdict);
    const std::string& GetText() const;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTyped(const std::string& text);
    void OnChecked(const std::string& text, bool isFree);
    void ShowVerdict(bool passes, bool isRefused);

    Kind mKind{};
    Callback<bool> mOnVerdict;
    std::set<std::string> ltRepeatName;  // known to be taken
    Ref<InputField> mInput;
    Ref<StyledText> mHint, mRule;
    Ref<Node> mOk, mNo;
};
