using Movra.Engine.Assets;

namespace Movra.Engine;

/// <summary>A scene that is being loaded.</summary>
public sealed class SceneLoad : IOperation
{
    private readonly Task<Template?> _reading;

    internal SceneLoad(string name)
    {
        Name = name;
        var store = AssetStore.Current;
        _reading = name == Scenes.Empty
            ? Task.FromResult<Template?>(null)
            : Task.Run(() => store.Load<Template>("scenes/" + name));
    }

    public string Name { get; }

    /// <summary>From 0 to 1.</summary>
    public float Progress => IsDone ? 1 : IsRead ? 0.9f : 0;

    public bool IsDone { get; private set; }

    internal bool IsRead => _reading.IsCompleted;

    /// <summary>
    /// Destroys all objects that aren't kept across scenes, and creates those of this scene. Waits for the scene's file
    /// if necessary.
    /// </summary>
    internal void Enter(Scenes scenes)
    {
        scenes.DestroyObjectsNotKept();
        try
        {
            if (_reading.GetAwaiter().GetResult() is { } template)
                template.InstantiateAsScene();
            else if (Name != Scenes.Empty)
                Log.Error($"there is no scene {Name}");
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
        }
        IsDone = true;
    }

    public override string ToString() => $"scene {Name}";
}
