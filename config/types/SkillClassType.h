/*
 * Turns one list of names into two enums whose members have the same order, so a kind of skill and
 * what it adds share a number. SKILL_CLASSES holds the list and takes the name of another macro,
 * which it applies to each entry: SKILL_CLASS_NAME leaves the entry as it is for SkillClassType,
 * and SKILL_ADD_NAME puts Type_ before it for SkillAddType. SKILL_ENUM hands the result on to
 * NAMED_ENUM. The four helper macros are undefined at the end, so code that includes this header
 * gets the enums and not the list. A name is added or changed in one place, and the enums can't
 * drift apart.
 */
#pragma once
// Kinds of hero skills, counted from 0: SkillClassType::Aid, and SkillAddType::Type_Aid for what a skill of that kind
// adds. Attributes name them by these numbers ("S17" in AttributeEffectMapper.cpp), so a new kind comes last, before
// Max. The names of the classes are part of text keys and pictures: "skillname_Aid", "skillimg_Aid".

#include "engine/core/Enum.h"

// An entry's number is its place here: Null is 0, Aid 1, Pharmacology 2, and Logistics, the
// seventeenth after Null, is the 17 of "S17". An entry put in or taken out further up would move
// the numbers of all that follow, in both enums. Max comes to the number of entries before it,
// Null among them, so a loop from 0 that ends below Max meets each kind once. Each line but the
// last needs its backslash, and a // comment can't stand between entries: lines are joined before
// comments are removed, so it would swallow the rest of the list.
#define SKILL_CLASSES(NAME)                                                                                            \
    NAME(Null), NAME(Aid), NAME(Pharmacology), NAME(Conscription), NAME(Reaper), NAME(Feller), NAME(Furnace),          \
        NAME(Separator), NAME(Harvest), NAME(Food), NAME(Wood), NAME(Iron), NAME(Stone), NAME(InfTrain),               \
        NAME(CavTrain), NAME(ArcTrain), NAME(CatTrain), NAME(Logistics), NAME(Recruit), NAME(Craftsman),               \
        NAME(Ingenuity), NAME(TrapMaster), NAME(CollectGold), NAME(CollectFood), NAME(CollectWood), NAME(CollectIron), \
        NAME(CollectStone), NAME(BearLoad), NAME(CollectAccelerator), NAME(Fast), NAME(Sweeper), NAME(Conqueror),      \
        NAME(Collector), NAME(Explorer), NAME(InfAttackImprove), NAME(InfDefenceImprove), NAME(InfHpImprove),          \
        NAME(CavAttackImprove), NAME(CavDefenceImprove), NAME(CavHpImprove), NAME(ArcAttackImprove),                   \
        NAME(ArcDefenceImprove), NAME(ArcHpImprove), NAME(CatAttackImprove), NAME(CatDefenceImprove),                  \
        NAME(CatHpImprove), NAME(InfMaster), NAME(CavMaster), NAME(ArcMaster), NAME(CatMaster), NAME(ResCollectDrop),  \
        NAME(FieldMonsterDrop), NAME(EchonomyBuildMaster), NAME(MilitaryBuildMaster), NAME(FortificationBuildMaster),  \
        NAME(TrapCapacity), NAME(DefValue), NAME(DefSoldierAttack), NAME(DefSoldierDefend), NAME(DefSoldierHp),        \
        NAME(AttackReward), NAME(DefendReward), NAME(GetMoreInf), NAME(GetMoreArc), NAME(GetMoreCav),                  \
        NAME(GetMoreCat), NAME(GetMoreTrap), NAME(GetMoreAllSoldier), NAME(InfLessDamage), NAME(CavLessDamage),        \
        NAME(ArcLessDamage), NAME(CatLessDamage), NAME(AllAttackImprove), NAME(AllDefenceImprove), NAME(AllHpImprove), \
        NAME(AllImprove), NAME(AllLessDamage), NAME(AllImproveCrossKingdom), NAME(CureMorePercent),                    \
        NAME(InfTrainValue), NAME(CavTrainValue), NAME(ArcTrainValue), NAME(CatTrainValue), NAME(TrainValue),          \
        NAME(LargeMonsterKiller), NAME(RushHonor), NAME(ElementMonsterKiller), NAME(EchonomyBuildMasterAdd),           \
        NAME(FastAdd), NAME(MilitaryBuildMasterAdd), NAME(FortificationBuildMasterAdd), NAME(AttackDeclare),           \
        NAME(RushHonorAdd), NAME(DeadtoHurt), NAME(HelpMarch), NAME(InfAttackImproveDebuff),                           \
        NAME(InfDefenceImproveDebuff), NAME(TechnologyBuildMaster), NAME(DiplomacyBuildMaster),                        \
        NAME(TrapDamageReduction), NAME(StealthDetection), NAME(TechnologySpeed), NAME(HelpTime), NAME(HitHeroes),     \
        NAME(StealthMarch), NAME(DefenceDeclare), NAME(AllImproveDeclare), NAME(DeclareArmy), NAME(AddArmy),           \
        NAME(ResourceProtect), NAME(AttackTogether), NAME(ReduceUpkeep), NAME(KeepTrain), NAME(ResBuildingMaster),     \
        NAME(BuildAttack), NAME(CrosskingDefImprove), NAME(CrosskingAttImprove), NAME(CrosskingAttImproveOnDefence),   \
        NAME(CrosskingHPImproveOnDefence), NAME(CrosskingDefImproveOnAttack), NAME(CrosskingHpImproveOnAttack),        \
        NAME(HpDeclare), NAME(InfHpImproveEcnomicSkill), NAME(CavHpImproveEcnomicSkill),                               \
        NAME(ArcHpImproveEcnomicSkill), NAME(CatHpImproveEcnomicSkill), NAME(InfDefenceImproveDiplomacySkill),         \
        NAME(CavDefenceImproveDiplomacySkill), NAME(ArcDefenceImproveDiplomacySkill),                                  \
        NAME(CatDefenceImproveDiplomacySkill), NAME(InfAttackImproveMilitarySkill),                                    \
        NAME(CavAttackImproveMilitarySkill), NAME(ArcAttackImproveMilitarySkill), NAME(CatAttackImproveMilitarySkill), \
        NAME(AllAttackAbateSkill), NAME(AllDefenceAbateSkill), NAME(AllHpAbateSkill),                                  \
        NAME(ReduceAttackAbateTechnologySkill), NAME(ReduceDefenceAbateTechnologySkill),                               \
        NAME(ReduceHpAbateTechnologySkill), NAME(AllAttackAbateFortificationSkill),                                    \
        NAME(AllDefenceAbateFortificationSkill), NAME(AllHpAbateFortificationSkill), NAME(InfMasterDef),               \
        NAME(CavMasterDef), NAME(ArcMasterDef), NAME(CatMasterDef), NAME(AllAttackImproveDef),                         \
        NAME(AllDefenceImproveDef), NAME(AllHpImproveDef), NAME(AllImproveDef), NAME(InfAttackImproveDef),             \
        NAME(InfDefenceImproveDef), NAME(InfHpImproveDef), NAME(CavAttackImproveDef), NAME(CavDefenceImproveDef),      \
        NAME(CavHpImproveDef), NAME(ArcAttackImproveDef), NAME(ArcDefenceImproveDef), NAME(ArcHpImproveDef),           \
        NAME(CatAttackImproveDef), NAME(CatDefenceImproveDef), NAME(CatHpImproveDef), NAME(RTS_VulcanMissile),         \
        NAME(RTS_LaserCannon), NAME(RTS_BlueShield), NAME(RTS_GoldenInvincible), NAME(RTS_RapidShoot),                 \
        NAME(RTS_ElectromagneticBomb), NAME(RTS_EnergyChargedBomb), NAME(RTS_ArmorPiercer), NAME(RTS_Flag),            \
        NAME(RTS_AddHpInterval), NAME(RTS_GlueBomb), NAME(RTS_RunningFire), NAME(RTS_WarArt), NAME(RTS_SmokeAttack),   \
        NAME(RTS_ClusterBomb), NAME(RTS_Assault), NAME(RTS_Shield), NAME(RTS_AirDrop), NAME(RTS_WarChess),             \
        NAME(RTS_AttackAll), NAME(RTS_Victoria), NAME(RTS_AttackShock), NAME(HurttoDead), NAME(GoDie),                 \
        NAME(RTS_Morale), NAME(RTS_Morale_GrowUp), NAME(RTS_Attack_Add), NAME(RTS_Hp_Add), NAME(RTS_AttackHp_Add),     \
        NAME(RTS_Guest), NAME(ReviveOnAttack), NAME(ASkillImproveOnAttack), NAME(StrugglingStrike),                    \
        NAME(ALeadershipOnAttack), NAME(EnemyOnAttack), NAME(AllAttackProbabilityImproveOnAttack),                     \
        NAME(AllAttackRandomImproveOnAttack), NAME(ForcedPlunder), NAME(AllImproveOnLadderEcnomic),                    \
        NAME(SecretWarehouse), NAME(EnemyAttackDepressOnAttack), NAME(EnemyHpDepressOnAttack),                         \
        NAME(WorkerImproveOnMilitary), NAME(ChiefImproveOnMilitary), NAME(FighterImproveOnMilitary),                   \
        NAME(UpgradeMilitaryTPReliefOnTech), NAME(UpgradeLogisticalTPReliefOnTech), NAME(PromoteSpeedUpOnMilitary),    \
        NAME(ExtraSpecialTrainOnMilitary), NAME(EnemyAttackDepressOnMilitary), NAME(EnemyDefenceDepressOnMilitary),    \
        NAME(EnemyHpDepressOnMilitary), NAME(InjuryFreeWhenLowHpOnAttack), NAME(RandomTripleHitOnAttack),              \
        NAME(AttackImproveSuperioritySpeciallyOnAttack), NAME(CrosskingAttReduceOnAttack),                             \
        NAME(CrosskingDefReduceOnAttack), NAME(CrosskingHpReduceOnAttack), NAME(RandomhurtOnAttack),                   \
        NAME(ReduceSoldierImproveAttOnAtt), NAME(ReduceSoldierImproveDefOnAtt), NAME(ReduceSoldierImproveHpOnAtt),     \
        NAME(AddResOnTop), NAME(ReduceResOnBuild), NAME(CrosskingFightImprove), NAME(ImproveShelter),                  \
        NAME(ImproveFlagEffect), NAME(Spraycan), NAME(AllImproveMaxNmOnAttack), NAME(AttImproveDebuffOnCrossking),     \
        NAME(AttImproveOnCrossking), NAME(QuickMarchImproveAttack), NAME(Miwu), NAME(CollectReward),                   \
        NAME(NtimesReward), NAME(EnemyAttDepressOnDefence), NAME(EnemyDefDepressOnDefence),                            \
        NAME(EnemyHpDepressOnDefence), NAME(InfCavDefenceImproveDef), NAME(ArcCatAttackImproveDef),                    \
        NAME(CavAttAndDefImprove), NAME(CavAndArcAttackImprove), NAME(CatKillDoubleTrap),                              \
        NAME(EnemyDefHpDepressSpecialArc), NAME(AllImproveSpecialArc), NAME(IgnoreDefense), NAME(HpTogether),          \
        NAME(DefenseTogether), NAME(ExtraCollect), NAME(ExtraIron), NAME(ExtraStone), NAME(NumOfMarch),                \
        NAME(AllImproveSpecialCav), NAME(ReduceResOnTecn), NAME(TimeFreeOnTecn), NAME(DamageOnMonster),                \
        NAME(SpeedStaminaOnBoss), NAME(ExtraRewardOnMonster), NAME(ImproveAttWithTurn), NAME(EnemyAllDepressOnAttack), \
        NAME(Robot_Attack), NAME(Robot_Hp), NAME(Robot_MoraleGrowUp), NAME(Robot_MoraleCutConsume),                    \
        NAME(Robot_Buff_For_HuoShen), NAME(Robot_Buff_For_LianFa), NAME(Robot_Buff_For_YiLiaoBao),                     \
        NAME(Robot_Buff_For_KuaiSuSheJi), NAME(AttImproveByEnemyLose), NAME(DefHpImprove),                             \
        NAME(AllDepressSpecialInforceOnAttack), NAME(CureMoreNum), NAME(HurttoGood), NAME(IronHead),                   \
        NAME(InfAllImproveWhenMainInf), NAME(AllDepressOnDefence), NAME(DamageImproveASpecialsoldier),                 \
        NAME(AddFlagTime), NAME(ExtraSpray), NAME(ReduceSprayOnSoldier), NAME(KeepTrainDef), NAME(KeepTrainHp),        \
        NAME(BLeadershipOnAttack), NAME(AllHpRandomImproveOnAttack),                                                   \
        NAME(EnemyDefenseAndHpDepressOnAttackForValentine), NAME(SLeadershipOnAttack), NAME(SSkillImproveOnAttack),    \
        NAME(AllImproveOnDefense), NAME(ImproveValentineWomanOnDefense), NAME(StrongReinforcement),                    \
        NAME(HeroPrisonValueEffect), NAME(HeroPrisonTimeEffect), NAME(DefenderDieDebuff), NAME(AssembleMarchAttack),   \
        NAME(AssembleMarchDef), NAME(AssembleMarchHp), NAME(AddHeroExp), NAME(AttImproveByTroopsAlive),                \
        NAME(DamageImproveByLevelGap), NAME(AtkImproveSpecialLevelInf), NAME(DefImproveSpecialLevelInf),               \
        NAME(HpImproveSpecialLevelInf), NAME(AtkDebuffOnAssemble), NAME(DefDebuffOnAssemble),                          \
        NAME(HpDebuffOnAssemble), NAME(DevAreaAirForceTechImprove), NAME(AtkCavalrySpecialLevelInf),                   \
        NAME(DefCavalrySpecialLevelInf), NAME(HpCavalrySpecialLevelInf), NAME(AtkArcSpecialLevelInf),                  \
        NAME(DefArcSpecialLevelInf), NAME(HpArcSpecialLevelInf), NAME(CavMasterSpecialMassOnAttack),                   \
        NAME(AllImproveSpecialMass), NAME(AllDepressSpecialMass), NAME(DefSoldierAttackSpecialCross),                  \
        NAME(DefSoldierDefendSpecialCross), NAME(DefSoldierHpSpecialCross), NAME(SeniorCommanderOnMilitary),           \
        NAME(ReduceTechPonits), NAME(CavMasterSpecialMassOnTech), NAME(ActivityAddSpeedMarch),                         \
        NAME(ActivityAddDamageAttack), NAME(ActivityTeamImmediatelyGoAttack), NAME(RandomAtkOnDef),                    \
        NAME(AtkToDefHpOnDef), NAME(SpecialAllImproveOnDef), NAME(InvalidBeSingleAtk), NAME(AllImproveBeSingleAtk),    \
        NAME(AllDepressBeSingleAtk), NAME(DefToAtk), NAME(HighAddAtkLowAddDef), NAME(RoundLiveToDamage),               \
        NAME(RoundAddChangeAtk), NAME(RoundAddChangeDef), NAME(RoundAddChangeHp), NAME(AllDebuffReduce),               \
        NAME(AttDeadToHurt), NAME(AtkImproveSpecialLevelCat), NAME(DefImproveSpecialLevelCat),                         \
        NAME(HpImproveSpecialLevelCat), NAME(AttackRoundImprove), NAME(DefenceRoundImprove), NAME(HPRoundImprove),     \
        NAME(AttackRoundReduce), NAME(DefenceRoundReduce), NAME(HPRoundReduce), NAME(AtkImproveSpecChristmasArms),     \
        NAME(DefImproveSpecChristmasArms), NAME(HpImproveSpecChristmasArms), NAME(AtkReduceSpecChristmasArms),         \
        NAME(DefReduceSpecChristmasArms), NAME(HpReduceSpecChristmasArms), NAME(AtkImprovePer100PercentPrecise),       \
        NAME(DefImprovePer100PercentPrecise), NAME(HpImprovePer100PercentPrecise), NAME(TrapSingleImprove),            \
        NAME(TrapDamageAdd), NAME(InfAllImproveRoundAtkMaxArmy), NAME(CavAllImproveRoundAtkMaxArmy),                   \
        NAME(ArcAllImproveRoundAtkMaxArmy), NAME(AttackSHeroAdd), NAME(DefenceSHeroAdd), NAME(HpSHeroAdd),             \
        NAME(CommandoAttackTroopAdd), NAME(VehicleAttackTroopAdd), NAME(CopterAttackTroopAdd),                         \
        NAME(SingleAtkAddSpecL9), NAME(SingleDefAddSpecL9), NAME(SingleHpAddSpecL9), NAME(AtkAddSpecAssm),             \
        NAME(DefAddSpecAssm), NAME(HpAddSpecAssm), NAME(CrossAtkAddSpecL9), NAME(CrossDefAddSpecL9),                   \
        NAME(CrossHpAddSpecL9), NAME(DebuffAtkCancel), NAME(DebuffDefCancel), NAME(DebuffHpCancel), NAME(Max)

// While SKILL_ENUM is called, SKILL_CLASSES(SKILL_CLASS_NAME) is a single argument. As __VA_ARGS__
// stands here without # or ##, it is expanded in full before it is put in, and the commas of the
// result then separate the arguments of NAMED_ENUM, which is called as NAMED_ENUM(SkillClassType,
// Null, Aid, and so on up to Max). A direct call of NAMED_ENUM with
// SKILL_CLASSES(SKILL_CLASS_NAME) would hand it one argument that isn't expanded yet, and a macro
// that applies # or ## to an argument uses the text as written: that would be the call, and not
// the names.
#define SKILL_ENUM(Enum, ...) NAMED_ENUM(Enum, __VA_ARGS__)  // expands the macro that lists the names
// Gives the entry back unchanged: SKILL_CLASS_NAME(Aid) becomes Aid. It is needed because
// SKILL_CLASSES applies a macro to each entry, so even the plain names must pass through one. NAME
// is just the parameter of SKILL_CLASSES, and no macro of that name has to exist: SKILL_CLASS_NAME
// takes its place, finds the brackets behind it and is expanded then. Since Name stands alone
// here, an entry is itself expanded if there is a macro with the same name. A macro called Iron,
// defined before this header, would change that member of SkillClassType.
#define SKILL_CLASS_NAME(Name) Name
// The ## joins Type_ and the entry into one word: Aid becomes Type_Aid, RTS_Flag becomes
// Type_RTS_Flag and Max becomes Type_Max. Written without it, Type_Name would be a word of its own
// in which the parameter isn't recognised, so each entry would yield the same member and the enum
// wouldn't compile. What stands beside ## is taken as written, so a macro with the name of an
// entry has no effect here, unlike in SKILL_CLASS_NAME. The text keys contain the entry without
// Type_, so the name of a SkillAddType member doesn't fit into them as it is.
#define SKILL_ADD_NAME(Name) Type_##Name
// As both enums come from the same list, a kind and what it adds can be converted by number:
// Logistics and Type_Logistics are both 17. A member written by hand into just one of them would
// end that for all members behind it. The two lines must stand before the #undef lines, as a
// macro's body is expanded where it is used: with SKILL_CLASS_NAME already undefined, the list
// would yield SKILL_CLASS_NAME(Null) and so on, which are no enumerators. A third enum of these
// names needs its own naming macro and a place here, because SKILL_CLASSES is gone after this
// header.
SKILL_ENUM(SkillClassType, SKILL_CLASSES(SKILL_CLASS_NAME))
SKILL_ENUM(SkillAddType, SKILL_CLASSES(SKILL_ADD_NAME))
#undef SKILL_ADD_NAME
#undef SKILL_CLASS_NAME
#undef SKILL_ENUM
#undef SKILL_CLASSES
