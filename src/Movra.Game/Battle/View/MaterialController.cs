namespace Movra.Game;

/// <summary>Changes the material of a replayed unit and restores it.</summary>
public sealed class MaterialController : XBattleSmartBehaviour
{
    private readonly MaterialSwap m_replaced = new();
    private readonly MaterialSwap m_added = new();

    /// <param name="isAddMaterial">0 to replace the unit's own material, 1 to draw the new material over it.</param>
    public void SetMaterial(string path, int isAddMaterial) =>
        SwapOf(isAddMaterial).Replace(Object, path, isAddMaterial == 1);

    public void RestoreMaterial(int isAddMaterial) => SwapOf(isAddMaterial).Restore();

    private MaterialSwap SwapOf(int isAddMaterial) => isAddMaterial == 1 ? m_added : m_replaced;
}
