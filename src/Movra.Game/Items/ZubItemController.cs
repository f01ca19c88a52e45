namespace Movra.Game;

/// <summary>The player's items.</summary>
public partial class ZubItemController : XActorBehaviour
{
    private static readonly int[] s_itemQualities = [1, 2, 3, 3, 4, 4, 5, 5, 6, 6];

    /// <summary>Shows gains that fly into the bag. The store has them already.</summary>
    public void FlowAddItem(List<JsonTree> items)
    {
    }

    public int GetItemCount(string item_id) => Object.GetPropController()!.GetInt("bagView.item_list." + item_id);

    /// <summary>The quality whose colours a piece of equipment of quality 1 to 10 has.</summary>
    public static int EquipQualityToItemQuality(int quality) => s_itemQualities[Math.Clamp(quality, 1, s_itemQualities.Length) - 1];
}
