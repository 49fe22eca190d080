/*
 * Fills a table with the gems that AgentGemControl knows, five to a row. Resuming the view and any
 * AgentGemMessage both lead to UpdateTableView, which builds the whole list anew and keeps no gems
 * between calls. A tap on a card leads to AgentGemEffectView, and the button at the bottom to the
 * pack offers.
 */
#include "player/profession/gems/AgentAllGemView.h"

#include "engine/reactive/MessageBroker.h"
#include "player/profession/PlayerAgentEffectProvider.h"
#include "player/profession/gems/AgentGemControl.h"
#include "player/profession/gems/AgentGemEffectView.h"
#include "player/profession/gems/AgentGemPresentCell.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"

namespace {

void OfferAllGems() {
    std::vector<EnumIAPResType> gems;
    // Counts through the enum by number, so the values from Agent_Slot_1 to Agent_Slot_12 have to
    // stay consecutive.
    for (int32_t type = static_cast<int32_t>(EnumIAPResType::Agent_Slot_1);
         type <= static_cast<int32_t>(EnumIAPResType::Agent_Slot_12); ++type)
        gems.push_back(static_cast<EnumIAPResType>(type));
    PackOffers::Show(gems);
}

}  // namespace

void AgentAllGemView::Open() { UIManager::CreateActionBarView<AgentAllGemView>(); }

void AgentAllGemView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("agent_gem_name"));
}

void AgentAllGemView::OnBind(Binder& node) {
    node("CenterNode/TableView", mGems)("mEmpty", mEmptyHint);
    node("BottomNode/mBtnGet", &OfferAllGems);
}

void AgentAllGemView::OnInitializeComponent() {
    MessageBroker::Receive<AgentGemMessage>({this, &AgentAllGemView::UpdateTableView}).AddTo(Disposables());
}

void AgentAllGemView::OnResume() {
    UIActionBarBaseView::OnResume();
    UpdateTableView();  // he may have bought some
}

void AgentAllGemView::UpdateTableView() {
    constexpr size_t cardsPerRow = 5;
    // Gems are replaced on the page of their slots, not here.
    const auto openGem = [](Ptr<AgentGemPresentCell> card) {
        // Filler cards have no context and ignore the tap.
        if (card->Context()) AgentGemEffectView::Open(card->Context())->SetChangeGemEnable(false);
    };
    AgentGems gems = PlayerAgents().AgentGemControl.GetAllAgentGemInfos();
    // No gems stay no gems below, as 0 % 5 is 0, while 7 are filled up to 10.
    mEmptyHint->SetActive(gems.empty());
    while (gems.size() % cardsPerRow != 0) gems.push_back(nullptr);  // empty cards fill the last row
    ShowRows<AgentGemPresentCell>(mGems, gems, [openGem](AgentGemPresentCell& card, const Ref<AgentGemInfo>& gem) {
        card.SetContext(gem);
        card.AddTouchHandle(openGem);
    });
}
