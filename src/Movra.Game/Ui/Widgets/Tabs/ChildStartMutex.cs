namespace Movra.Game;

/// <summary>Hides its sibling objects when it is first shown.</summary>
public sealed class ChildStartMutex : Component
{
    protected override void OnStarted()
    {
        foreach (var child in Object.Parent?.Children.ToArray() ?? [])
            if (child != Object)
                child.SetActive(false);
    }
}
