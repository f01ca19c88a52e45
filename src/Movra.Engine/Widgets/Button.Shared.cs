namespace Movra.Engine.Widgets;

public partial class Button
{
    /// <summary>The button whose click is being handled, or null.</summary>
    public static Button? Current
    {
        get => GameHost.Current.GetService<SharedState>().Current;
        set => GameHost.Current.GetService<SharedState>().Current = value;
    }

    /// <summary>Plays a button's click sound, given the sound's name.</summary>
    public static Action<string>? SoundPlayer
    {
        get => GameHost.Current.GetService<SharedState>().SoundPlayer;
        set => GameHost.Current.GetService<SharedState>().SoundPlayer = value;
    }

    private sealed class SharedState
    {
        public Button? Current;
        public Action<string>? SoundPlayer;
    }
}
