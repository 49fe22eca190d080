#pragma once
// Blank views with a head, a middle and a foot, for features to begin with. Nobody uses them yet.

#include "ui/bars/UIActionBarBaseView.h"

class StyledToggleButton;

class UIViewTemplate : public UIView {
public:
    Ref<Node> mHeader, _Center, mFooter;

protected:
    void OnBind(Binder& node) override;
};

// Under the top bar.
class UIActionBarTemplate : public UIActionBarBaseView {
public:
    Ref<Node> mHeader, _Center, mFooter;

protected:
    void OnBind(Binder& node) override;
};

// With four tabs.
class UIActionBarTemplateWithTab : public UIActionBarBaseView {
public:
    Ref<Node> mHeader, _Center, mFooter;
    std::vector<Ref<StyledToggleButton>> _arr_ToggleButton;

protected:
    void OnBind(Binder& node) override;
};
