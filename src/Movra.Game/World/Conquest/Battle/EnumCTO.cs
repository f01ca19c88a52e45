namespace Movra.Game;

/// <summary>Types, colours and sounds that the conquest's scene and screens share.</summary>
public static class EnumCTO
{
    public enum CampType
    {
        /// <summary>Camps without an owner.</summary>
        White = 0,
        /// <summary>The player.</summary>
        Blue = 1,
        Red = 2,
        Yellow = 3,
        Green = 4,
    }

    /// <summary>
    /// Types of soldiers, as in rock-paper-scissors: Attack beats Normal, shield beats Attack, and Normal beats shield.
    /// </summary>
    public enum SoldierType
    {
        Normal = 0,
        Attack = 1,
        shield = 2,
    }

    /// <summary>The colours of the sides, by <see cref="CampType"/>.</summary>
    public static IReadOnlyList<Color> colorArr { get; } =
        [new(0.55f, 0.5f, 0.45f), new(0, 0.48f, 0.75f), new(0.6f, 0, 0), new(0.9f, 0.65f, 0), new(0, 0.6f, 0)];

    public static Color ColorOf(CampType camp) => colorArr[(int)camp];

    /// <summary>Sets the colour of all parts of a model.</summary>
    public static void SetColor(SceneObject model, Color color)
    {
        foreach (var part in model.GetComponentsInChildren<MeshRenderer>())
            part.OwnMaterial.Color = color;
    }

    public static void PlaySound(string name) => UIMgr.instance.PlaySound("sound/cto/" + name, "Voice_Sound2");
}
