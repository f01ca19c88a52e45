namespace Movra.Game;

/// <summary>Swaps the closed look of a chest for the open one.</summary>
public sealed class ChestLid : Component
{
    public SceneObject closed = null!;
    public SceneObject open = null!;

    public void SetOpen(bool isOpen)
    {
        closed.SetActive(!isOpen);
        open.SetActive(isOpen);
    }
}
