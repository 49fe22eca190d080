#pragma once
// A field that opens a list of options.

#include "engine/ui/controls/Selectable.h"

class StyledText;

class Dropdown : public Selectable, public TakesClick {
public:
    SafeAction<int32_t> Changed;

    int32_t Value() const { return mValue; }
    void SetValue(int32_t index);  // limited to the options; calls listeners if it changes
    const std::vector<std::string>& Options() const { return mOptions; }
    void SetOptions(std::vector<std::string> texts);  // the first one is selected; doesn't call listeners
    void SetOption(int32_t index, const std::string& text);
    void AddOption(const std::string& text) { mOptions.push_back(text); }  // leaves the caption, even an empty one
    Ptr<StyledText> Caption() const;                                       // the child "Label"

    void Show();
    void Hide();
    bool IsOpen() const { return static_cast<bool>(mList); }

    void OnPointerClick(PointerEvent* event) override;
    void OnSubmit() override { OnPointerClick(nullptr); }
    void OnStart() override { ShowCaption(); }
    void OnDisable() override;
    void OnGrown() override;
    void ListFields(Fields& f) override;

private:
    void Choose(int32_t index);
    void ShowCaption();
    Ref<Node> MakeFrame();
    void MakeRows(Ptr<Node> frame);
    void MakeRow(Ptr<Node> rows, int32_t index);

    std::vector<std::string> mOptions;
    int32_t mValue = 0;
    Ref<Node> mList;  // while it is open
};

// On a dropdown's node: listeners are also called if he chooses the selected option again.
class UIDropDown : public Component {};
