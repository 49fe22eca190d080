/*
 * Fills the city's page with a list of statuses under their titles. Each update first shows what
 * is known at once, then asks the server and builds the list again when the reply comes. The
 * portal's effects arrive only with that reply and are kept between updates, so the quick first
 * list can already hold those of the last one.
 */
#include "effects/status/views/ItemStatusView.h"

#include "activities/framework/ActivityDataProvider.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "effects/status/StatusParts.h"
#include "foundation/utils/extensions/FirstPairs.h"
#include "ui/ViewParts.h"

namespace {

// The order is that of the page: each title stands before the types of its group, so a new type
// has to be inserted after the right title. Event types join the second group while their event is
// open or about to open, and two others only while they are active.
std::vector<EnumItemStatusType> ListedTypes() {
    using enum EnumItemStatusType;
    using enum EnumActivityEventType;
    constexpr int32_t corpsMarchStatus = 501050;  // live servers may give it
    struct OfEvent {
        EnumActivityEventType Event;
        EnumItemStatusType Status;
    };
    constexpr OfEvent ofEvents[] = {{kEventTypeHalloweenConsume, CandyLootBonus},
                                    {kEventTypeSandArena, SilverLootBonus},
                                    {kEventTypeNPCComing, TimeTravelerLootBonus}};

    std::vector types{TitleID1, Aegis, ResourcePointAegis, TitleID2};
    const ActivityDataProvider& events = Systems().Activity()->DataProvider();
    for (const auto& [event, status] : ofEvents)
        if (events.IsActivityOpen(event) || events.IsActivityWillOpen(event)) types.push_back(status);
    types.insert(types.end(),
                 {MilitaryBoost, AttackBonus, DefenseBonus, HPBonus, DeploymentCapacityUp, AntiScout, FakeArmy});
    if (GameEffects().IsActivedStatus(corpsMarchStatus)) types.push_back(CorpsMarch);
    if (Buffs::Statuses().IsActivedToolStatus(CrossAreaBuff)) types.push_back(CrossAreaBuff);
    types.insert(types.end(),
                 {TitleID3, GatheringSpeedBonus, ResearchSpeedup, BuildingSpeedup, TrainingSpeedup, TrainingCapacity});
    return types;
}

}  // namespace

void ItemStatusView::OnBind(Binder& node) { node("mTableView", mStatuses); }

void ItemStatusView::OnInitializeComponent() {
    // Subscribed before the first update; each later change runs the whole update again, request
    // included.
    Buffs::Statuses()
        .ItemStatusTypeDataChangedObserver.Subscribe({this, [this] { UpdateView(); }})
        .AddTo(Disposables());
    UpdateView();
}

void ItemStatusView::UpdateView() {
    ShowList();
    Buffs::Statuses().SendShowStatusItemCommand({this, &ItemStatusView::OnStatuses});
}

// What the portal gives comes from live servers only: ours has no portal.
void ItemStatusView::OnStatuses(const SFSObject& reply) {
    // The reply replaces the earlier effects, so one that it no longer names disappears.
    mPortalEffects.Clear();
    // Ids below 1 are skipped, because the rows recognise an effect by an EffectID above 0.
    for (const auto& [effect, value] : ParseFirstPairs(reply.EnsureGetUtfString("time_space_door")))
        if (effect > 0) mPortalEffects.Set(effect, value);
    ShowList();
}

void ItemStatusView::ShowList() {
    constexpr float titleHeight = 54, statusHeight = 160;
    RefList<ItemStatusTypeData> datas = Buffs::Statuses().GenItemStatusTypeDataList(ListedTypes());
    // Each effect is put at the very front, so the last one stands on top: A and then B give B, A
    // and the statuses.
    for (const auto& [effect, value] : mPortalEffects)
        datas.insert(datas.begin(), Make<ItemStatusTypeData>(effect, value));
    // Has to follow the loop, as the title belongs above all the effects. A first row without an
    // EffectID means there are none, and the title is left out.
    if (!datas.empty() && datas.front()->EffectID)
        datas.insert(datas.begin(), Make<ItemStatusTypeData>(EnumItemStatusType::TitleID4));
    RowList rows;
    // Titles and statuses share one cell class, so the height is what must be chosen for each row.
    for (const Ref<ItemStatusTypeData>& data : datas)
        rows.Add<ItemStatusTypeCell>(data).Height(ItemStatusDataSpec::IsTitle(data->Type) ? titleHeight : statusHeight);
    ShowRows(mStatuses, std::move(rows));
}
