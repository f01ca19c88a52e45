namespace Movra.Game;

/// <summary>Plays a pooled copy of an effect on its object, some time after that has appeared.</summary>
public sealed class EFPlay : Component
{
    public float waitTime = 2;

    /// <summary>A resource path.</summary>
    public string EFTemplate = "";

    private SceneObject? EFTemplateClone;
    private RoutineHandle? m_waiting;

    [Callable]
    public void OnCreateObject()
    {
        // A new object from the pool is told so and is started, too.
        StopRoutine(m_waiting);
        m_waiting = StartRoutine(WaitAndPrint(waitTime));
    }

    [Callable]
    public void OnDestroyObject()
    {
        if (EFTemplateClone != null)
            ResourceObjectPool.instance.Free(EFTemplateClone);
        EFTemplateClone = null;
    }

    protected override void OnStarted() => OnCreateObject();

    private IEnumerator WaitAndPrint(float seconds)
    {
        yield return Wait.Seconds(seconds);
        EFTemplateClone = ResourceObjectPool.instance.Allocate(Object, EFTemplate, Transform.Position,
            Transform.Rotation);
    }
}
