#include "ui/alerts/UIAlertBody.h"

#include "ui/core/UIManager.h"
#include "ui/style/StyledButton.h"

namespace {

class AlertAroundBody : public UIAlertView {
public:
    explicit AlertAroundBody(Ref<UIItem> content) : content(std::move(content)) {}
    void OnResume() override { content->OnReset(); }

private:
    void OnInitializeComponent() override {
        UIAlertView::OnInitializeComponent();
        AddBody(content);
    }
    Ref<UIItem> content;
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
    const Ref<UIAlertView> window = alert.Lock();
    window ? window->Close() : CloseContainer();
}

void OpenAlert(const Ref<UIItem>& body, const AlertPlace& place) {
    UIManager::OpenAlertView(Make<AlertAroundBody>(body), place);
}

Ptr<UIItem> TopAlertBody() {
    Ptr<UIAlertView> top = UIManager::TryGetTopViewAsType<UIAlertView>();
    return top ? top->Body() : nullptr;
}
