/*
 * Loads the scene and both teams, then watches for the death of a whole team. Start requests the
 * scene, StartLoad prepares the sides and creates their units, and OnSceneReady either starts the
 * fight or aborts. Errors caught on the way are kept in m_loadException, so that the abort happens
 * only once loading is over. Subclasses supply the units through PrepareSides and configure each
 * one in PrepareUnit.
 */
namespace Movra.Game;

/// <summary>A battle between two teams. It ends when all units of one team are dead.</summary>
public abstract class TeamBattleState(string name, XSmartBehaviour owner) : SceneBattleState(name, owner)
{
    /// <summary>
    /// Cleared by Start, so that a failure of an earlier run doesn't abort the next one.
    /// </summary>
    private Exception? m_loadException;

    /// <summary>The name of this kind of battle in the log.</summary>
    protected abstract string LogName { get; }

    /// <summary>
    /// Start reads this only after it has checked that the context isn't null.
    /// </summary>
    protected virtual string SceneName => context!.sceneName;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_loadException = null;
        if (context is null)
            Abort(new ArgumentException($"{name} has no battle_context", nameof(cfg)));
        else
            LoadingMgr.instance.LoadScene(SceneName, this, OnSceneReady, JsonTree.Create("no_cache", true));
    }

    public override IEnumerator StartLoad(string name, JsonTree ps)
    {
        m_progress = 0;
        if (!TryPrepareSides(out var spawnPoint, out var sideA, out var sideB))
            yield break;
        // Loads all models first, so that the units are created in the same order in every run.
        var models = sideA.Concat(sideB).Select(ObjectBuilder.GetModelPath).Distinct()
            .Select(path =>
                m_owner.StartStepRoutine<Template>(ResourceManager.LoadAssetAsync<Template>(path)).routineHandle)
                    .ToList();
        // ToList has already started all loads, so they overlap. Without it, each load would start
        // only after the wait for the one before. Finished loads are skipped.
        foreach (var model in models)
            if (model is { IsDone: false })
                yield return model;
        // Side A fills the progress from 0 to m_perA, and side B adds up to m_perB to that.
        yield return m_owner.WaitMulti([
            CreateTeam(aPlayer!, sideA, spawnPoint, 0, m_perA),
            CreateTeam(bPlayer!, sideB, Game.FindObject(OPP_SPAWN_POINT), m_perA, m_perB)]);
    }

    /// <summary>
    /// Ignores deaths after the end, so the result is set once. Side A is checked first, so side B
    /// wins if both teams are dead. The event isn't read, which lets OnFirstStep pass an empty one.
    /// </summary>
    public override void OnDie(XEvent e)
    {
        if (battleState == BATTLE_STATE.END)
            return;
        if (aPlayerFormation!.IsAllDead())
            MarkGameOver(bPlayer, aPlayer);
        else if (bPlayerFormation!.IsAllDead())
            MarkGameOver(aPlayer, bPlayer);
    }

    /// <summary>Ends the fight if a side has no units, except in test battles, where units are added later.</summary>
    protected override void OnFirstStep()
    {
        if (context!.pkType != BattleContext.TestPk)
            OnDie(XEvent.Empty);
    }

    /// <summary>Returns the properties of the units on both sides.</summary>
    protected abstract (List<JsonTree> A, List<JsonTree> B) PrepareSides();

    protected abstract void PrepareUnit(BehaviorController behavior, bool isSideA);

    /// <summary>
    /// Separate from StartLoad, because C# doesn't allow "yield return" inside a try block with a
    /// catch clause.
    /// </summary>
    private bool TryPrepareSides(out SceneObject? spawnPoint, out List<JsonTree> sideA, out List<JsonTree> sideB)
    {
        try
        {
            spawnPoint = Game.FindObject(MP_SPAWN_POINT)
                ?? throw new InvalidOperationException(LogName + " fail to find hero spawn point ");
            GridManager.instance.Reset(spawnPoint);
            ObstacleManager.Init();
            (sideA, sideB) = PrepareSides();
            return true;
        }
        catch (Exception e)
        {
            m_loadException = e;
            spawnPoint = null;
            sideA = [];
            sideB = [];
            return false;
        }
    }

    private IEnumerator CreateTeam(SceneObject side, List<JsonTree> props, SceneObject? spawnPoint,
        float progressBefore, float progressShare)
    {
        var load = new WaitForCreateXObjects(side, props);
        ResourceManager.ScheduleWaitForRequest(load);
        while (!load.isLoadOver)
        {
            // Both teams write the same progress, so the maximum keeps it from falling. With
            // shares of 0.5, side B at half gives 0.5 + 0.5 * 0.5 = 0.75, and side A at half
            // (0.25) leaves that unchanged.
            m_progress = Math.Max(m_progress, progressBefore + progressShare * load.progress);
            yield return null;
        }
        var units = load.GetResults().Select(static request => request.xo).OfType<SceneObject>().ToList();
        foreach (var unit in units)
        {
            // Each unit reports its death to OnDie, which then checks the whole team.
            unit.GetEventController().SetEventListener("die", unit.FindPropController(), OnDie);
            PrepareUnit(unit.GetBehaviorController(), side == aPlayer);
        }
        // Only side B can lack a spawn point here, because TryPrepareSides has already checked the
        // one of side A.
        if (spawnPoint != null)
            side.GetFormationController().InitFormation(false, spawnPoint, units);
        else
            m_loadException = new InvalidOperationException(LogName + " fail to find opponent spawn point");
    }

    private IEnumerator OnSceneReady(string name, JsonTree ps)
    {
        try
        {
            // Skips LateStart after a failed load. An exception from LateStart itself leads to the
            // same abort.
            if (m_loadException is null)
                LateStart();
        }
        catch (Exception e)
        {
            m_loadException = e;
        }
        if (m_loadException is not null)
            Abort(m_loadException);
        yield break;
    }
}
