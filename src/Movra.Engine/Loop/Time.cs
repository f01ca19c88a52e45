namespace Movra.Engine;

/// <summary>Static access to the clock of the running host.</summary>
public static class Time
{
    public static int Frame => GameHost.Current.Clock.Frame;

    public static double Now => GameHost.Current.Clock.Now;

    public static float Delta => GameHost.Current.Clock.Delta;

    public static double RealNow => GameHost.Current.Clock.RealNow;

    public static float RealDelta => GameHost.Current.Clock.RealDelta;

    public static float FixedStep
    {
        get => GameHost.Current.Clock.FixedStep;
        set => GameHost.Current.Clock.FixedStep = value;
    }

    public static float Scale
    {
        get => GameHost.Current.Clock.Scale;
        set => GameHost.Current.Clock.Scale = value;
    }
}
