/*
 * Lists the systems once as rows and lets the user choose what a row becomes, by passing a macro
 * that takes a class and a getter. Here the rows become forward declarations, so the list needs no
 * header of a system; SystemRegistration.h turns the same rows into links to the manager's fields.
 * The order here isn't the order of installing, which RegisteredSystems() sets by number:
 * BuffComputation stands before Audio here but has 50 there against 40.
 */
#pragma once
// All systems of the game with their getters: Systems().Chat(). A getter returns none while its system doesn't exist. A
// relogin replaces the systems: call the getter each time instead of keeping one.

//     class                  getter
#define KEL_SYSTEMS(SYSTEM)                        \
    SYSTEM(NetSystem, Net)                         \
    SYSTEM(BuffComputationSystem, BuffComputation) \
    SYSTEM(SessionSystem, Session)                 \
    SYSTEM(AudioSystem, Audio)                     \
    SYSTEM(SceneSystem, Scene)                     \
    SYSTEM(PlayerSystem, Player)                   \
    SYSTEM(ActivitySystem, Activity)               \
    SYSTEM(AirforceSystem, Airforce)               \
    SYSTEM(AllianceSystem, Alliance)               \
    SYSTEM(BuffSystem, Buff)                       \
    SYSTEM(BuildingSystem, Building)               \
    SYSTEM(BuildOperationSystem, BuildOperation)   \
    SYSTEM(ChatSystem, Chat)                       \
    SYSTEM(DeviceInfoSystem, DeviceInfo)           \
    SYSTEM(DownloadContentSystem, DownloadContent) \
    SYSTEM(GuideSystem, Guide)                     \
    SYSTEM(HeroSystem, Hero)                       \
    SYSTEM(IAPSystem, IAP)                         \
    SYSTEM(ItemSystem, Item)                       \
    SYSTEM(LoginSystem, Login)                     \
    SYSTEM(MailSystem, Mail)                       \
    SYSTEM(NotificationSystem, Notification)       \
    SYSTEM(QuestSystem, Quest)                     \
    SYSTEM(QueueSystem, Queue)                     \
    SYSTEM(RankSystem, Rank)                       \
    SYSTEM(ResourceSystem, Resource)               \
    SYSTEM(ScienceSystem, Science)                 \
    SYSTEM(SettingSystem, Setting)                 \
    SYSTEM(TroopsSystem, Troops)                   \
    SYSTEM(VipSystem, Vip)                         \
    SYSTEM(WorldMapSystem, WorldMap)               \
    SYSTEM(ComicSystem, Comic)                     \
    SYSTEM(DisplayCaseSystem, DisplayCase)         \
    SYSTEM(JpLawSystem, JpLaw)                     \
    SYSTEM(InspectionSystem, Inspection)           \
    SYSTEM(PolicySystem, Policy)                   \
    SYSTEM(RTSPlugSystem, RTSPlug)                 \
    SYSTEM(TDSystem, TDSys)

// The row for ChatSystem and Chat becomes a declaration of class ChatSystem, and the getter goes
// unused. The semicolon belongs in here, as the rows have no separator between them.
#define KEL_DECLARE_SYSTEM(Class, Getter) class Class;
KEL_SYSTEMS(KEL_DECLARE_SYSTEM)
#undef KEL_DECLARE_SYSTEM
