namespace Movra.Game;

/// <summary>
/// Creates several units at the same time. A unit that fails still has an entry in the results, but without an object.
/// </summary>
public abstract class WaitForCreateUnits(List<JsonTree> units) : IWaitForLoad
{
    private readonly List<ReqContext> m_deps = [];

    public int finished { get; private set; }

    public int count => m_deps.Count;

    public override float progress => state == STATE.LOADING ? count == 0 ? 0 : (float)finished / count : base.progress;

    /// <summary>Returns the results in the order in which the units were requested.</summary>
    public List<ReqContext> GetResults() => m_deps;

    public int GetDepsFinishedCount() => m_deps.Count(static d => d.IsOver());

    public override IEnumerator StartLoad()
    {
        state = STATE.LOADING;
        foreach (var unit in units)
            m_deps.Add(new ReqContext(unit, ObjectBuilder.instance.StartStepRoutine<SceneObject>(Create(unit))));
        while ((finished = GetDepsFinishedCount()) < count)
            yield return null;
        state = STATE.LOADED;
    }

    protected abstract IEnumerator Create(JsonTree unit);
}
