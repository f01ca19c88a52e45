namespace Movra.Game;

/// <summary>Plays an effect from the pool on its object, some time after the object has appeared.</summary>
public sealed class EFPlay : Component
{
    public float waitTime = 2;

    /// <summary>The resource path of the effect.</summary>
    public string EFTemplate = "";

    private SceneObject? EFTemplateClone;
    private RoutineHandle? m_waiting;

    [Callable]
    public void OnCreateObject()
    {
        // For a new object, this method is called twice: by the pool and by OnStarted. The second call restarts the
        // delay.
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
