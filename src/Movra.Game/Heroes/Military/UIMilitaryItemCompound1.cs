namespace Movra.Game;

/// <summary>Shows where an ingredient of a military item can be found.</summary>
public class UIMilitaryItemCompound1 : MilitaryItemScreen
{
    public static void Show(string hero_Id, string itemId, int position) =>
        OpenFor("MilitaryItemCompoundUI1", hero_Id, itemId, position);

    protected override void Draw() => ShowOrigin();
}
