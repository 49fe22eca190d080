/*
 * Draws the research tree of one plane, or of the book, and runs its training and reset. The
 * window groups the researches by row and gives each row to a line cell, which picks a form,
 * places a cell for each column and lights the links between them. A tap on a research opens its
 * alert. Links follow the models' RefreshModel, while the cells also redraw on
 * AirforceTechCellRefreshMsg, which is sent after a reset here. The train button follows both the
 * number of chances and the waiting time.
 */
#include "airforce/views/AirforceTechView.h"

#include "airforce/views/AirforceScienceUpView.h"
#include "airforce/views/PlaneViewParts.h"
#include "app/specs/SmallSpecs.h"
#include "city/resources/ResourceModel.h"
#include "engine/math/Round.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Parse.h"
#include "progression/purchases/PackOffers.h"

namespace {

using PlaneViews::AirResearch;

std::string TimeUntilTraining() {
    return TimeSpec::SecondsToTimeString(Truncate32(AirResearch().AirforceTrainTime.Value()));
}

struct TreePlace {
    int32_t Row, Column;  // 0 if the table has none
};
TreePlace PlaceInTree(const AfScienceModel& science) {
    // "3;2" means row 3, column 2. The resize fills in what is missing with 0, so "3" gives column
    // 0 and an empty position gives 0 for both, and the reads below stay in bounds.
    std::vector<int32_t> position = ParseNumbers(science.Config->Position, ';');
    position.resize(2);
    return {position[0], position[1]};
}

// The first plane's tree begins with two lines of two, which have forms of their own.
const char* FormOfLine(int32_t planeId, int32_t lineIndex) {
    if (planeId == 0 && lineIndex == 1) return "mNodeLine1";
    return planeId == 0 && lineIndex == 2 ? "mNodeLine2" : "mNodeLine3";
}

// A trial plane has its own research levels.
Ref<AfScienceModel> AsOnTrial(const Ref<AfScienceModel>& science) {
    const auto plane = PlaneViews::Air().AfLimitTimeExperienceCtrl.GetExperienceAirplaneInfo(
        std::to_string(science->Config->Plane_Id));
    // Without a trial plane, or if it lacks this research, the player's own model is returned, so
    // the tree has no gaps.
    const Ref<AfScienceModel> trialScience = plane ? plane->DictScienceEffectModel.Get(science->ItemId) : nullptr;
    if (trialScience) trialScience->MaxLv = science->MaxLv;  // both end at the same level
    return trialScience ? trialScience : science;
}

class AirforceTechCell : public AirplaneSkillCell {
    void OnInitializeComponent() override {
        MessageBroker::Receive<AirforceTechCellRefreshMsg>({this, &AirforceTechCell::UpdateUI}).AddTo(Disposables());
    }

    void UpdateUI() override {
        AirplaneSkillCell::UpdateUI();
        // Comes after the base has redrawn the cell, and grays a research that hasn't reached
        // level 1.
        ImageExtension::SetGrayForUI(mIcon, mScience->Level < 1);
    }
};

// These are the numbers used in a research's Relation, so their values must stay as they are. They
// start at 1 because 0 in TechLink means that the link needs no such entry.
enum TechLinkKind { LinkRight = 1, LinkDown, LinkLeft };

// Leads on from the research in a column, and is lit once that is done.
constexpr struct TechLink {
    const char* Node;      // only in some forms of the row
    int32_t Column;        // 0: it needs both researches of the row
    int32_t Relation = 0;  // only shown if the research lists this kind; 0: always
} techLinks[] = {
    {"mSprLine11R", 1},
    {"mSprLine11D", 1},
    {"mSprLine12L", 2},
    {"mSprLine12D", 2},
    {"mSprLine1D", 0},
    {"mSprLine31R", 1, LinkRight},
    {"mSprLine31D", 1, LinkDown},
    {"mSprLine32D", 2, LinkDown},
    {"mSprLine33D", 3, LinkDown},
    {"mSprLine33L", 3, LinkLeft},
};

bool LeadsOnFrom(const AfScienceModel& science, const TechLink& link) {
    // Column 0 accepts any research of the row, which lets IsLit count both for a link that needs
    // the pair.
    return link.Column == 0 || link.Column == PlaceInTree(science).Column;
}

// A research in column 1 with the Relation "1|2" shows the links to the right and down from that
// column, but not those of column 2 or 3, whatever numbers it lists.
bool IsShown(const TechLink& link, const RefList<AfScienceModel>& row) {
    return link.Relation == 0 || std::ranges::any_of(row, [&](const Ref<AfScienceModel>& science) {
               return LeadsOnFrom(*science, link) &&
                      std::ranges::count(ParseNumbers(science->Config->Relation, '|'), link.Relation) > 0;
           });
}

bool IsLit(const TechLink& link, const RefList<AfScienceModel>& row) {
    const auto researched = std::ranges::count_if(
        row, [&](const Ref<AfScienceModel>& science) { return science->Level > 0 && LeadsOnFrom(*science, link); });
    // With one research of a pair at level 3 and the other at 0, the count is 1: the link of the
    // first alone is lit, the shared one stays dark. Level 1 is enough.
    return researched >= (link.Column == 0 ? 2 : 1);
}

}  // namespace

// ---- a line ----

void AirforceTechLineCell::SetData(const AfTechLineInfo& line, bool isTrial) {
    ClearDisposable();
    DestroyAllItem();
    mSciences.clear();
    for (int32_t id : line.ScienceIdList)
        if (const Ref<AfScienceModel> science = AirResearch().GetAfScienceModelById(id))
            mSciences.push_back(isTrial ? AsOnTrial(science) : science);
    if (mSciences.empty()) return;

    // The cell may hold another form from an earlier call. The new one must be set before the
    // subscriptions below, because UpdateLinks looks for its nodes in mForm.
    if (mForm) mForm->SetActive(false);
    mForm = Root()->Find(FormOfLine(mSciences[0]->Config->Plane_Id, line.LineIndex));
    mForm->SetActive(true);
    for (const Ref<AfScienceModel>& science : mSciences) {
        // A column without a slot in this form gets no cell, but its research stays in mSciences
        // and still counts for the links.
        if (Ptr<Node> slot = mForm->Find(Format("mNodeTech{0}", PlaceInTree(*science).Column)))
            AddSubitemToNode<AirforceTechCell>(slot)->SetData(
                science, [=](const Ref<AfScienceModel>& tapped) { AirforceScienceUpView::Open(tapped, isTrial); });
        science->RefreshModel.Subscribe({this, &AirforceTechLineCell::UpdateLinks}).AddTo(Disposables());
    }
}

void AirforceTechLineCell::UpdateLinks() {
    // Goes through the whole table whichever research changed, since a link can depend on two of
    // them. Nodes that this form doesn't have are skipped.
    for (const TechLink& link : techLinks) {
        Ptr<Node> node = mForm->Find(link.Node);
        if (!node) continue;
        node->SetActive(IsShown(link, mSciences));
        node->Get<UIHotImage>()->SetHotImageId(IsLit(link, mSciences) ? "icon_airforce_tech_line_2"
                                                                      : "icon_airforce_tech_line_1");
    }
}

// ---- the window ----

void AirforceTechView::Open(int32_t airplaneId, bool isTrial) {
    UIManager::CreateActionBarView<AirforceTechView>()->SetData(airplaneId, isTrial);
}

bool AirforceTechView::CanTrain() {
    // Either is enough: 2 chances with 300 seconds left allow a training, and so do 0 chances once
    // the time is up. Only 0 chances with time left refuse it.
    return AirResearch().AirforceTrainTime.Value() <= 0 || AirResearch().AirforceChance.Value() > 0;
}

void AirforceTechView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_RESET_NORMALBG_MUTEX, Lang::GetString("airforce_tech_title"));
}

void AirforceTechView::OnBind(Binder& node) {
    node("TopNode/mLblTrainPoint", mTrainingPoints)("CenterNode/Viewport/Content", mContent);
    node("ButtonNode/mBtnTrain/mSprTip", mRedDot)("ButtonNode/mBtnTrain/mSprTip/mLabelFreeTime", mTrainingsLeft);
    node("ButtonNode/mBtnBuy", mBuyButton, [] { PackOffers::Show(EnumIAPResType::SkyPoint); });
    node("ButtonNode/mBtnTrain", mTrainButton, [] {
        if (!CanTrain()) return PlaneViews::Tell("airforce_tech_cant_train_tip", TimeUntilTraining());
        PlaneViews::Air().CommandControl.SendScienceTrainCommand();
    });
}

void AirforceTechView::SetData(int32_t airplaneId, bool isTrial) {
    mPlaneId = airplaneId;
    mIsTrial = isTrial;
    std::map<int32_t, AfTechLineInfo> lines;
    for (const auto& [id, science] : AirResearch().AllSciences) {
        if (science->Config->Plane_Id != airplaneId) continue;
        const int32_t index = PlaceInTree(*science).Row;
        lines[index].LineIndex = index;
        lines[index].AddScienceId(id);
    }
    for (const auto& [index, line] : lines) AddSubitemToNode<AirforceTechLineCell>(mContent)->SetData(line, isTrial);

    mBuyButton->SetActive(PackOffers::AreOffered());
    const auto& points = Resources().GetResPropertyByType(EnumWorldResourceType::SkyPoint);
    points.Subscribe({this, [this](int64_t now) { mTrainingPoints->SetText(Format("{0:N0}", now)); }})
        .AddTo(Disposables());
    // CanTrain depends on both values, so a change of either must redraw the button.
    AirResearch().AirforceChance.Subscribe({this, &AirforceTechView::ShowTraining}).AddTo(Disposables());
    AirResearch().AirforceTrainTime.Subscribe({this, &AirforceTechView::ShowTraining}).AddTo(Disposables());
}

void AirforceTechView::ShowTraining() {
    const int32_t chances = AirResearch().AirforceChance.Value();
    ImageExtension::SetGrayForUI(mTrainButton->BG(), !CanTrain());
    mTrainButton->SetButtonText(CanTrain() ? Lang::GetString("airforce_tech_train_title") : TimeUntilTraining());
    // The number sits inside the dot's node and is left empty at 0 chances, so a training allowed
    // by time alone shows a dot without a number.
    mRedDot->SetActive(CanTrain());
    mTrainingsLeft->SetText(chances > 0 ? std::to_string(chances) : "");
}

void AirforceTechView::OnCLickedResetItem() {
    // Stops before the price is asked, so ResetResearch can't be reached for a trial plane from
    // here.
    if (mIsTrial) {
        UIManager::CreateConfirmAlert(Lang::GetString("timed_xperience_2"));  // "A trial plane can't be changed."
        return;
    }
    // "Reset this plane's research? You get all its points back."
    UIManager::CreateCurrencyConfirmAlert(Lang::GetString(165017), Lang::GetString("confirm"), /*price=*/1,
                                          {this, &AirforceTechView::ResetResearch},
                                          PlaneViews::Item(AirforceTechResetTool).Icon());
}

void AirforceTechView::ResetResearch() {
    // The tool is counted only after the player has confirmed; without one, nothing is sent and he
    // is offered the packs that contain it. After a reset the message makes the cells redraw their
    // levels.
    if (Bag().IsEnoughItemCount(AirforceTechResetTool, 1))
        return PlaneViews::Air().CommandControl.SendScienceResetCommand(
            std::to_string(mPlaneId), [] { MessageBroker::Publish(AirforceTechCellRefreshMsg()); });
    PackOffers::AskToGet(PlaneViews::Item(AirforceTechResetTool).Name(), PackOffers::ThoseWith(AirforceTechResetTool));
}
