namespace Movra.Engine.Widgets;

public partial class Button
{
    /// <summary>The button whose click is being handled, or null.</summary>
    public static Button? Current
    {
        get => GameHost.Current.Service<SharedState>().Current;
        set => GameHost.Current.Service<SharedState>().Current = value;
    }

    /// <summary>Plays a button's click sound, given the sound's name.</summary>
    public static Action<string>? SoundPlayer
    {
        get => GameHost.Current.Service<SharedState>().SoundPlayer;
        set => GameHost.Current.Service<SharedState>().SoundPlayer = value;
    }

    private sealed class SharedState
    {
        public Button? Current;
        public Action<string>? SoundPlayer;
    }
}
