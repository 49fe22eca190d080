#include "ui/alerts/UIAlertBody.h"

#include "ui/core/UIManager.h"
#include "ui/style/StyledButton.h"

namespace {

class AlertAroundBody : public UIAlertView {
public:
    explicit AlertAroundBody(Ref<UIItem> content) : mContent(std::move(content)) {}
    void OnResume() override {
        if (mContent) mContent->OnReset();
    }

private:
    void OnInitializeComponent() override {
        UIAlertView::OnInitializeComponent();
        AddBody(mContent);
    }
    Ref<UIItem> mContent;
};

}  // namespace

void UIAlertBody::OnInitialize() {
    UIItem::OnInitialize();
    if (!IsAlive()) return;
    for (const Ref<StyledButton>& button : Root()->GetAllBelow<StyledButton>(/*inactiveToo=*/true)) {
        if (button->StyleId() != ButtonStyleEnum::IconButtonSquareSmallClose) continue;
        if (!button->Clicked.HasListeners()) AddButton(button->GetNode(), {this, &UIAlertBody::CloseAlert});
        return;
    }
}

void UIAlertBody::CloseAlert() {
    const Ref<UIAlertView> window = mAlert.Lock();
    window ? window->Close() : CloseContainer();
}

void OpenAlert(const Ref<UIItem>& body, const AlertPlace& place) {
    UIManager::OpenAlertView(Make<AlertAroundBody>(body), place);
}

Ptr<UIItem> TopAlertBody() {
    Ptr<UIAlertView> top = UIManager::TryGetTopViewAsType<UIAlertView>();
    return top ? top->Body() : nullptr;
}
