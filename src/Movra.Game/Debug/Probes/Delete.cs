namespace Movra.Game;

/// <summary>Destroys its object after a delay, and can detach it from its parent before that.</summary>
public sealed class Delete : Component
{
    public float totaltime = 6;
    public float detachTime;
    public bool detach;

    protected override void OnFrame()
    {
        if ((totaltime -= Time.Delta) < 0)
            Destroy(Object);
        else if (detach && (detachTime -= Time.Delta) < 0 && Object.Parent != null)
            Object.SetParent(null, keepWorld: true);
    }
}
