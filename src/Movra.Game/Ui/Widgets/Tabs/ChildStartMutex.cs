namespace Movra.Game;

/// <summary>Hides its neighbours when it first appears.</summary>
public sealed class ChildStartMutex : Component
{
    protected override void OnStarted()
    {
        foreach (var child in Object.Parent?.Children.ToArray() ?? [])
            if (child != Object)
                child.SetActive(false);
    }
}
