#pragma once
// Views that show presets of the top bar to those who work on it, each with a button to the next one.

#include "ui/bars/UIActionBarBaseView.h"

class StyledText;

class UIActionBarViewTest : public UIActionBarBaseView {
public:
    UIActionBarViewTest() : UIActionBarViewTest("UIActionBarViewTest", EProviderType::MATERIAL_BACK, "MATERIAL_BACK") {}

protected:
    UIActionBarViewTest(const std::string& name, EProviderType type, std::string typeName);
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    virtual void OnNext();

    Ref<StyledText> mCenterText;
    Ref<Node> mButtons;

private:
    void OnClose() { Close(); }

    const EProviderType mType;
    const std::string mTypeName;
};

class UIActionBarViewTest2 : public UIActionBarViewTest {
public:
    UIActionBarViewTest2() : UIActionBarViewTest("UIActionBarViewTest2", EProviderType::NORMAL_BACK, "NORMAL_BACK") {}

protected:
    void OnNext() override;
};

// The last one.
class UIActionBarViewTest3 : public UIActionBarViewTest {
public:
    UIActionBarViewTest3()
        : UIActionBarViewTest("UIActionBarViewTest3", EProviderType::TITLE_BACK_NORMALBG_MUTEX,
                              "TITLE_BACK_NORMALBG_MUTEX") {}

protected:
    void OnCreateProvider() override;
    void OnInitializeComponent() override;
    void OnNext() override {}
};
