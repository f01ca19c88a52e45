namespace Movra.Game;

/// <summary>Maize that loses a stalk with each hit.</summary>
public sealed class MaizeController : HarvestableProp
{
    protected override (string, string) Piece => ("maize_b", ResPileController.RES_MAIZE_NAME);

    protected override int MaxHits => 4;

    protected override void AdjustTreeHeight() =>
        Object.FindDeep(NumberFormat.ToInvariant(m_curCutNum + 1))?.SetActive(false);
}
