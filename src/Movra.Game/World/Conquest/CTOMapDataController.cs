namespace Movra.Game;

/// <summary>The state of every island.</summary>
public partial class CTOMapDataController : XSmartBehaviour
{
    public static CTOMapDataController? instance { get; private set; }

    /// <summary>A conquered island that still has to become part of the city, or 0.</summary>
    [NotInTemplate]
    public int WaitingIsland { get; set; }

    /// <summary>"true" until the city has been shown once.</summary>
    [NotInTemplate]
    public string isFirst { get; set; } = "true";

    protected override void OnCreated()
    {
        base.OnCreated();
        instance = this;
    }
}
