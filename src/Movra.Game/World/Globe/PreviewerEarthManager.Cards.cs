namespace Movra.Game;

// The widgets that stand over globes and kingdoms.
public sealed partial class PreviewerEarthManager
{
    private readonly Stack<Widget> m_kingdomUIs = [];

    /// <summary>Degrees away from the camera at which a kingdom's card is gone.</summary>
    public float fieldAngle { get; set; } = 80;

    /// <summary>Where it begins to fade.</summary>
    public float transAngle { get; set; } = 60;

    public float minUIScale { get; set; } = 0.5f;

    private float curUIScale =>
        float.Lerp(minUIScale, 1, Math.Clamp((Distance - macroscopicViewDis) / (mainViewDis - macroscopicViewDis), 0, 1));

    private void DrawCards()
    {
        foreach (var earth in m_earthList)
        {
            var isNamed = m_curState == State.MacroscopicView || m_curState == State.None && !ReferenceEquals(earth, m_current);
            earth.EarthUI.SetActive(isNamed && Math.Abs(earth.Id - lastMinIndex) <= 1);
            if (isNamed)
                PlaceOver(earth.EarthUI, earth.EarthGo);
        }
        if (m_curState == State.MacroscopicView)
            return;
        var middle = m_current!.EarthTrans.Position;
        var toCamera = Vector3.Normalize(Camera.Transform.Position - middle);
        foreach (var kingdom in m_current.KingdomDatas)
        {
            var facing = Vector3.Dot(Vector3.Normalize(kingdom.KingdomPoint.Transform.Position - middle), toCamera);
            var angle = MathF.Acos(Math.Clamp(facing, -1, 1)) * Rotations.ToDegrees;
            if (angle >= fieldAngle)
            {
                Park(kingdom);
                continue;
            }
            var card = kingdom.KingdomUI ??= TakeCard(kingdom);
            card.Alpha = Math.Min(1, (fieldAngle - angle) / (fieldAngle - transAngle));
            card.Object.SetScale(curUIScale);
            PlaceOver(card.Object, kingdom.KingdomPoint);
        }
    }

    private void PlaceOver(SceneObject card, SceneObject point)
    {
        var seen = Camera.WorldToViewport(point.Transform.Position);
        card.Transform.LocalPosition = new Vector3((seen.X - 0.5f) * m_picture.Width, (seen.Y - 0.5f) * m_picture.Height, 0);
    }

    /// <summary>A kingdom can be tapped while it has a card.</summary>
    private Widget TakeCard(KingdomData kingdom)
    {
        Widget? card;
        while (m_kingdomUIs.TryPop(out card) && card == null)
        {
        }
        card = card != null ? card : UIRoot.FindDeep("earth_kingdom_item")!.Clone(UIRoot).GetComponent<Widget>()!;
        card.Object.Name = $"kingdomInfo{kingdom.Kid}";
        card.Object.SetActive(true);
        kingdom.KingdomPoint.SetActive(true);
        KingdomCard.Fill(card.Object, kingdom.serverDara, kingdom.Kid == CurKid, IsHotKingdom(kingdom.Kid));
        return card;
    }

    private void Park(KingdomData kingdom)
    {
        if (kingdom.KingdomUI is { IsDestroyed: false } card)
        {
            card.Object.Name = "kingdomInfoUI";
            card.Object.SetActive(false);
            kingdom.KingdomPoint.SetActive(false);
            m_kingdomUIs.Push(card);
        }
        kingdom.KingdomUI = null;
    }

    private void HideKingdomCards(PreviewerEarth earth) => earth.KingdomDatas.ForEach(Park);
}
