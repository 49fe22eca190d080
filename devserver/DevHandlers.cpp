#include "devserver/DevHandlers.h"

#define FEATURE(Name)                     \
    void Add##Name##Handlers(DevServer&); \
    Add##Name##Handlers(server)

// The features that the game server handles by more than data, by name.
void AddDevHandlers(DevServer& server) {
    FEATURE(Decoration);
    FEATURE(Item);
    FEATURE(Player);
    FEATURE(Activity);
    FEATURE(Task);
    FEATURE(Neighbour);
    FEATURE(Alliance);
    FEATURE(AllianceWork);
    FEATURE(AllianceChest);
    FEATURE(AllianceInteract);
    FEATURE(Airforce);
    FEATURE(PlaneEquipment);
    FEATURE(Profession);
    FEATURE(Talent);
    FEATURE(Profile);
    FEATURE(Setting);
    FEATURE(Account);
    FEATURE(AccountService);
    FEATURE(BlockList);
    FEATURE(Chat);
    FEATURE(Friend);
    FEATURE(Assistant);
    FEATURE(Rank);
    FEATURE(Queue);
    FEATURE(Battle);
    FEATURE(Campaign);
    FEATURE(Mine);
    FEATURE(Gve);
    FEATURE(RobotBoss);
    FEATURE(StrikeBack);
    FEATURE(Plug);
    FEATURE(Mail);
    FEATURE(Bounty);
    FEATURE(DailyPack);
    FEATURE(SuperReward);
    FEATURE(MysteryStore);
    FEATURE(HeroSwitch);
    FEATURE(MainCityUpgrade);
    FEATURE(Hero);
    FEATURE(HeroGrowth);
    FEATURE(HeroPost);
    FEATURE(HeroSkill);
    FEATURE(ScoreEvent);
    FEATURE(HeroRecruit);
    FEATURE(Hospital);
    FEATURE(Troop);
    FEATURE(Formation);
    FEATURE(Strength);
    FEATURE(Weapon);
    FEATURE(Research);
    FEATURE(Status);
    FEATURE(Defence);
    FEATURE(Workshop);
    FEATURE(Building);
    FEATURE(Quest);
    FEATURE(Session);
    FEATURE(Shop);
    FEATURE(Vip);
    FEATURE(TowerBase);
    FEATURE(TowerDefence);
    FEATURE(World);
    FEATURE(March);
    FEATURE(Rally);
    FEATURE(Report);
    FEATURE(Territory);
    FEATURE(AllianceWar);
    FEATURE(MapTool);
    FEATURE(Kingdom);
}
