using Movra.Engine.Assets;

namespace Movra.Engine;

/// <summary>A scene on its way in.</summary>
public sealed class SceneLoad : IOperation
{
    internal SceneLoad(string name) => Name = name;

    public string Name { get; }

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; private set; }

    public bool IsDone { get; private set; }

    /// <summary>Reads the template on another thread, then swaps the scenes at the start of a frame.</summary>
    internal void Begin(GameHost host, Action done)
    {
        Task.Run(() => AssetStore.Current.Load<Template>("scenes/" + Name)).ContinueWith(read => host.MainThread.Post(() =>
        {
            Progress = 0.9f;
            if (read.Exception is { } e)
                Log.Exception(e.GetBaseException());
            var template = read.IsCompletedSuccessfully ? read.Result : null;
            if (template == null)
                Log.Error($"there is no scene {Name}");
            host.Scenes.DestroyUnkept();
            template?.InstantiateAsScene();
            Progress = 1;
            IsDone = true;
            done();
        }), TaskScheduler.Default);
    }
}
