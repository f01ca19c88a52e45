/*
 * Works out how far the player has got with a growth task, from the property store and the city,
 * hero, item and lover controllers. The task's type picks the rule, and its table row supplies the
 * target, level and count. Nothing is kept here, so each call reads the current state.
 * TaskController listens to the store paths read here, such as growth_stat and lord.lv; a rule
 * that reads a new path needs a listener there too, or its changes won't trigger an update.
 */
using static Movra.Game.TASK_SUB_TYPE;

namespace Movra.Game;

public sealed partial class TaskManager
{
    /// <summary>
    /// DoTask compares the two numbers: while Done is below Target it takes the player to the task,
    /// otherwise it claims the reward.
    /// </summary>
    public (int Done, int Target) CheckGrowTaskProgress(string id) => GetProgress(Player, Tasks.GetTaskObj(id));

    /// <summary>
    /// Returns a task's progress and its target. A task type without a rule has the target 0, so it is complete at
    /// once.
    /// </summary>
    internal static (int Done, int Target) GetProgress(SceneObject player, TaskObj task)
    {
        var (store, city, heroes) =
            (player.GetPropController(), player.GetZubCityController(), player.GetHeroController());
        var (target, level, count) = (task.target, task.targetState, task.targetNum);
        // The second number is the count for rules that tally things, but the level for rules that
        // measure one value, such as LORD_LV. A technology being upgraded counts one level lower:
        // a stored 5 gives 4.
        var (done, needed) = (TASK_SUB_TYPE)task.type switch
        {
            PASS_FB => (ToCount(store.GetInt("highAttack.pass") >= task.task.GetInt("target")), count),
            BUILDING or BUILDING_UPGRADE => (city.GetBuildNumOfLv(target, level), count),
            TRAINING_SOLIDER or Collection_Res or Train_Trap or MONSTER_NUM or LAIR_LV or LAIR_NUM =>
                (GetCounter("." + target), count),
            CURE_SOLDIER or GIRL_FIND or GIRL_LOVE or GIRL_DANCE => (GetCounter(""), count),
            MONSTER_LV => (GetCounter($".{level}"), count),
            Change_Name or Enter_Kingdom => (ToCount(GetCounter("") > 0), count),
            WEAR_EQUIPMENT => (heroes.HeroEquipMilitaryNum(), count),
            RANK_UPGRADE => (heroes.GetHeroNumByMilitary(level), count),
            GET_HERO or GET_HERO_2 => (ToCount(heroes.IsOwnHero(target)), count),
            HERO_UP_STAR => (heroes.GetHeroNumByStar(level), count),
            HERO_UP_LV => (heroes.GetHeroNumByLv(level), count),
            HERO_SKILL => (heroes.GetHeroNumBySkill(level), count),
            HERO_NUM => (store.GetSubJsonTree("heroView.had")?.Count ?? 0, count),
            LORD_LV => (store.GetInt("lord.lv"), level),
            INSTITUTE_LV => (city.GetTechCountsByLv(level), level),
            TECH_LV or FIRST_TECH_LV =>
                (Math.Max(0, store.GetInt("techView.tech." + target) - ToCount(city.TechOnUpgrade(target))), level),
            TALENT_LV => (store.GetInt("genius." + target), level),
            LORD_EQ_LV =>
                (player.GetZubItemController().GetLordEquipNumByLv(level) + city.GetLordEquipNumByLv(level), count),
            LORD_EQ_QUALITY =>
                (player.GetZubItemController().GetLordEquipNumByQuality(level)
                    + city.GetLordEquipNumByQuality(level), count),
            PVP_PK or SOLDIER_LV => (0, count),
            CHILD_NAME => (ToCount(LoverController.Instance.CheckChildName()), 1),
            CHILD_LV => (LoverController.Instance.CheckChildLv(level), count),
            _ => (0, 0),
        };
        // Caps surplus progress, so 7 of 5 becomes 5 of 5.
        return (Math.Min(done, needed), needed);

        static int ToCount(bool condition) => condition ? 1 : 0;
        // The subPath brings its own dot: type 12 with ".3" reads growth_stat.12.3, and "" reads
        // growth_stat.12 itself.
        int GetCounter(string subPath) => store.GetInt($"growth_stat.{task.type}{subPath}");
    }
}
