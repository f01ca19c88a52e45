namespace Movra.Game;

/// <summary>Wakes a sleeping unit when an enemy comes near.</summary>
public class SleepAlerter : Component
{
    public SceneObject? alerter_object { get; set; }
}
