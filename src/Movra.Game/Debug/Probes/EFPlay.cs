namespace Movra.Game;

/// <summary>Plays an effect from the pool on its object, some time after the object has appeared.</summary>
public sealed class EFPlay : Component
{
    public float waitTime = 2;

    /// <summary>The resource path of the effect.</summary>
    public string EFTemplate = "";

    private SceneObject? EFTemplateClone;
    private RoutineHandle? m_delay;

    [Callable]
    public void OnCreateObject()
    {
        // For a new object, this method is called twice: by the pool and by OnStarted. The second call restarts the
        // delay.
        StopRoutine(m_delay);
        m_delay = StartRoutine(WaitAndPrint(waitTime));
    }

    [Callable]
    public void OnDestroyObject()
    {
        if (EFTemplateClone != null)
            ResourceObjectPool.instance.Free(EFTemplateClone);
        EFTemplateClone = null;
    }

    protected override void OnStarted() => OnCreateObject();

    /// <summary>Plays the effect after a delay.</summary>
    private IEnumerator WaitAndPrint(float seconds)
    {
        yield return Wait.Seconds(seconds);
        EFTemplateClone = ResourceObjectPool.instance.Allocate(Object, EFTemplate, Transform.Position,
            Transform.Rotation);
    }
}
