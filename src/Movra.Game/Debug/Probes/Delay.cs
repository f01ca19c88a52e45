namespace Movra.Game;

/// <summary>Hides its object at first and shows it after a while.</summary>
public sealed class Delay : Component
{
    public float delayTime = 1;

    protected override void OnStarted()
    {
        Object.SetActive(false);
        // Routines end with their object's activity, so this one runs elsewhere.
        GlobalManager.instance.DelayCall(delayTime, _ =>
        {
            if (this != null)
                Object.SetActive(true);
        });
    }
}
