namespace Movra.Game;

/// <summary>Hides its object at first and shows it after a delay.</summary>
public sealed class Delay : Component
{
    public float delayTime = 1;

    protected override void OnStarted()
    {
        Object.SetActive(false);
        // Runs the delay on another object, because coroutines end when their own object is hidden.
        GlobalManager.instance.DelayCall(delayTime, _ =>
        {
            if (this != null)
                Object.SetActive(true);
        });
    }
}
