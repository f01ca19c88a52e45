namespace Movra.Engine.Widgets;

public partial class Button
{
    /// <summary>The button whose click is being handled, or null.</summary>
    public static Button? Current
    {
        get => GameHost.Current.Service<Shared>().Current;
        set => GameHost.Current.Service<Shared>().Current = value;
    }

    /// <summary>Plays the click sounds that buttons name.</summary>
    public static Action<string>? SoundPlayer
    {
        get => GameHost.Current.Service<Shared>().SoundPlayer;
        set => GameHost.Current.Service<Shared>().SoundPlayer = value;
    }

    private sealed class Shared
    {
        public Button? Current;
        public Action<string>? SoundPlayer;
    }
}
