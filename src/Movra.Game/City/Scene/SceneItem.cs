namespace Movra.Game;

/// <summary>A building's place in the city scene.</summary>
public class SceneItem : XSmartBehaviour
{
    /// <summary>When its goods were taken last.</summary>
    [NotInTemplate]
    public int LastCollectTime { get; set; }
}
