namespace Movra.Game;

/// <summary>
/// The city in 3D. It runs as an endless battle, in which the city's hero fells trees and fights raiders.
/// </summary>
public class CtoCityState(string name, XSmartBehaviour owner) : BattleState(name, owner)
{
    public const int MonsterLevel = 10;

    private const string Scene = "zhucheng_cto";
    private const int m_unloadInterval = 30;

    private double m_nextUnloadTime;
    private ResSpawnMgr? resSpawnMgr;

    /// <summary>Number of raiders that are alive.</summary>
    public int monsterCount { get; private set; }

    public override bool isNeedRecord => false;

    public override void Start(JsonTree cfg)
    {
        (startOK, monsterCount, m_nextUnloadTime) = (false, 0, Time.RealNow + m_unloadInterval);
        // A quick fight that was broken off while loading may have left the graphics off.
        BattleMgr.instance.SetIsNoGraphics(false);
        base.Start(cfg);
        // Restore the screen's orientation, because a battle may have changed it.
        if (!UIMgr.instance.IsLandscape)
            UIMgr.instance.SetScreenOrientation(true);
        // Draw the battle's HUD below the main screen.
        HudMgr.instance.SetDepth(-1);
        Game.eventService.SetEventListener("hero_state_change", m_owner, UpdateCamera);
        LoadingMgr.instance.LoadScene(Scene, this, OnSceneLoadOver, JsonTree.Create("no_cache", true));
    }

    public override IEnumerator StartLoad(string name, JsonTree parameters)
    {
        resSpawnMgr = GlobalManager.root.GetComponent<ResSpawnMgr>();
        try
        {
            var playerProperties = new JsonTree { prototype = GlobalManager.main_actor!.GetPropController().m_jsonTree,
                ["camp"] = "1" };
            SetSides(ObjectBuilder.CreateEmptyActor(ACTOR_LIFE.DELETE_ON_LOAD_SCENE, playerProperties),
                ObjectBuilder.CreateEmptyActor(ACTOR_LIFE.DELETE_ON_LOAD_SCENE, JsonTree.Create("camp", "2")));
            InitAPlayerParty();
        }
        catch (Exception e)
        {
            // Only log the exception, because the city also works without its hero.
            GlobalManager.LogException(e);
        }
        m_progress = 1;
        yield break;
    }

    public override void End()
    {
        Game.eventService.RemoveEventListener("hero_state_change", m_owner, UpdateCamera);
        InputMgr.instance.m_mainHero = null;
        UIMgr.instance.CloseUI(UISelectTower.Screen);
        Game.StopBackGroundMusic();
        base.End();
    }

    public override void OnSmartUpdate()
    {
        base.OnSmartUpdate();
        if (startOK && resSpawnMgr != null && bPlayerFormation != null)
            resSpawnMgr.CheckRefreshRes();
    }

    public override void OnSmartUpdateIngorePause()
    {
        base.OnSmartUpdateIngorePause();
        if (Time.RealNow <= m_nextUnloadTime)
            return;
        m_nextUnloadTime = Time.RealNow + m_unloadInterval;
        ResourceManager.UnloadUnusedResources(false, false);
    }

    public void UpdateCamera(XEvent? e) => GlobalManager.cameraController.UpdateDefaultCityState(e is null);

    /// <summary>Creates a unit that is idle at first.</summary>
    /// <param name="props">The unit's "id", which is its key in the table "monster", and any other properties.</param>
    /// <param name="isOwn">Whether the unit belongs to the player's side.</param>
    public SceneObject? CreateUnit(JsonTree props, Vector3 position, bool isOwn)
    {
        (props["type"], props.prototype) = ("monster", ConfigManager.GetConfig("monster", props.GetString("id")));
        ObjectBuilder.instance.CalMonsterProp(props);
        if (ObjectBuilder.instance.CreateXObject((isOwn ? aPlayer : bPlayer)!, props, position,
            Quaternion.Identity) is not { } unit)
            return null;
        unit.SetPosition(position);
        (isOwn ? aPlayerFormation : bPlayerFormation)!.AddHero(unit);
        return unit;
    }

    /// <summary>Creates a unit that looks for enemies at once.</summary>
    public SceneObject? CreateFighter(string id, Vector3 position, bool isOwn)
    {
        var unit = CreateUnit(JsonTree.Create("id", id, "pos", position, "level", MonsterLevel), position, isOwn);
        unit?.GetBehaviorController()!.Alert();
        unit?.Need<SkillBehaviorController>().Alert();
        return unit;
    }

    public void CreateMonster(string id, Vector3 position)
    {
        if (CreateFighter(id, position, false) is not { } monster)
            return;
        monster.GetEventController().SetEventListener("die", m_owner, _ =>
        {
            monsterCount--;
            Game.eventService.FireEvent("GuaJiMonsterDie", JsonTree.Create("pos", monster.GetPosition()));
        });
        monsterCount++;
    }

    protected override void Prepare(JsonTree cfg)
    {
        if (!cfg.GetBool("team_empty"))
            base.Prepare(cfg);
    }

    protected override void OnFightStarted() => Game.guideMgr.TriggerGuide("EnterBattle", "");

    /// <summary>Does nothing, because passive skills aren't used in the city.</summary>
    protected override void AddCombatEffect()
    {
    }

    protected virtual void SceneAllReady()
    {
        maxBattleTime = int.MaxValue;
        LateStart();
        UIMgr.instance.eventService.FireEvent("enter_city", JsonTree.Empty);
        ObstacleManager.Init();
    }

    private void InitAPlayerParty()
    {
        if (Game.FindObject(MP_SPAWN_POINT) is not { } spawnPoint)
        {
            Log.Error("dungeon fail to find hero spawn point ");
            return;
        }
        GridManager.instance.Reset(spawnPoint);
        var props = new JsonTree
        {
            prototype = HeroController.GetHeroProp(JsonTree.Create("id", "Hero"), 1, 1, 1),
            ["skills"] = JsonTree.Create("2005", 1, "2006", 1),
        };
        if (ObjectBuilder.instance.CreateXObject(aPlayer!, props, spawnPoint.GetPosition(),
            spawnPoint.GetOrientation()) is not { } hero)
            return;
        hero.Name = "hero";
        hero.GetBehaviorController().SetAutoUseActiveSkill(true);
        aPlayerFormation!.AddHero(hero);
        InputMgr.instance.SetMainHero(hero);
        InputMgr.instance.SetMainHeroState(InputMgr.enMainHeroState.AutoCutTree);
    }

    private IEnumerator OnSceneLoadOver(string name, JsonTree parameters)
    {
        // Open and close an empty screen, which also closes all screens that are still open.
        UIEmpty.Show();
        UIEmpty.Close();
        SceneAllReady();
        UpdateCamera(null);
        UIZhuCheng.Show(true);
        // Show the main screen, which also starts the city's music.
        UIMain.Show(false);
        yield break;
    }
}
