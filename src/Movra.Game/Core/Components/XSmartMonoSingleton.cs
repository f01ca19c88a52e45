namespace Movra.Game;

/// <summary>A component of which the one created last is reached as <see cref="instance"/>.</summary>
public abstract class XSmartMonoSingleton<T> : XSmartBehaviour where T : XSmartMonoSingleton<T>
{
    private static T? _instance;

    public static T instance => _instance!;

    protected override void OnCreated() => _instance = this as T;
}
