namespace Movra.Game;

/// <summary>Leads new players.</summary>
public class GuideManager : XSmartBehaviour
{
    /// <summary>The step that the server has still to hear of; goes with the next request.</summary>
    [NotInTemplate]
    public string? waitSendRecordId { get; set; }

    /// <summary>The slot that a guide is leading the player to; empty for none.</summary>
    [NotInTemplate]
    public string m_jumpBuildId { get; set; } = "";

    /// <summary>Goes on with the guides where the player left them.</summary>
    public void InitGuide()
    {
    }

    /// <summary>Something has happened that a guide may wait for.</summary>
    public void TriggerGuide(string name, string info)
    {
    }
}
