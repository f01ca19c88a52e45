namespace Movra.Game;

/// <summary>A square of up to nine soldiers of one type on the parade ground of the city's flat map.</summary>
public sealed class SoldierSquare : XUIBehaviour
{
    /// <summary>
    /// Shows the soldiers of the army's square with the given index. Hides this object if there is no such square, or
    /// if its own position is outside the given bounds.
    /// </summary>
    public void Set(int index, int minX, int maxX, int minY, int maxY)
    {
        var isShown = index < ZubCityController.soldierSquares.Count
            && SceneItem.IsVisible(Object, minX, maxX, minY, maxY);
        Object.SetActive(isShown);
        if (!isShown)
            return;
        var soldierData = ZubCityController.soldierSquares[index];
        foreach (var (i, figure) in xChildren<Sprite>(Object, "soldier_").Index())
        {
            figure.Object.SetActive(i < soldierData.number);
            figure.SetSpriteName("square_soldier_" + (int)soldierData.type);
        }
    }
}
