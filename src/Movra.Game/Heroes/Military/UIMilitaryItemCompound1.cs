namespace Movra.Game;

/// <summary>Where an ingredient of a military item comes from.</summary>
public class UIMilitaryItemCompound1 : MilitaryItemScreen
{
    public static void Show(string hero_Id, string itemId, int position) =>
        OpenFor("MilitaryItemCompoundUI1", hero_Id, itemId, position);

    protected override void Draw() => ShowOrigin();
}
