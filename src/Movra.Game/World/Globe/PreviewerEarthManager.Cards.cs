namespace Movra.Game;

// The widgets that stand over globes and kingdoms.
public sealed partial class PreviewerEarthManager
{
    private const int FrontDepth = 50;

    // With the air that keeps them off the edge.
    private const float OpenWidth = 324, FoldedWidth = 100;

    private readonly Stack<Widget> m_kingdomUIs = [];

    /// <summary>Degrees away from the camera at which a kingdom's card is gone.</summary>
    public float fieldAngle { get; set; } = 80;

    /// <summary>Where it begins to fade.</summary>
    public float transAngle { get; set; } = 60;

    public float minUIScale { get; set; } = 0.5f;

    private float curUIScale =>
        float.Lerp(minUIScale, 1,
            Math.Clamp((Distance - macroscopicViewDis) / (mainViewDis - macroscopicViewDis), 0, 1));

    private void DrawCards()
    {
        foreach (var earth in m_earthList)
        {
            var isNamed = m_curState == State.MacroscopicView
                || m_curState == State.None && !ReferenceEquals(earth, m_current);
            earth.EarthUI.SetActive(isNamed && Math.Abs(earth.Id - lastMinIndex) <= 1);
            if (isNamed)
                PlaceOver(earth.EarthUI, earth.EarthGo);
        }
        if (m_curState == State.MacroscopicView)
            return;
        var middle = m_current!.EarthTrans.Position;
        var toCamera = Vector3.Normalize(Camera.Transform.Position - middle);
        var front = (KingdomData?)null;
        var frontAngle = transAngle;
        foreach (var kingdom in m_current.KingdomDatas)
            if (AngleOf(kingdom) is var angle && angle < frontAngle)
                (front, frontAngle) = (kingdom, angle);
        foreach (var kingdom in m_current.KingdomDatas)
        {
            var angle = AngleOf(kingdom);
            if (angle >= fieldAngle)
            {
                Park(kingdom);
                continue;
            }
            var card = kingdom.KingdomUI ??= TakeCard(kingdom);
            card.Alpha = Math.Min(1, (fieldAngle - angle) / (fieldAngle - transAngle));
            card.Object.SetScale(curUIScale);
            Unfold(kingdom, ReferenceEquals(kingdom, front));
            PlaceOver(card.Object, kingdom.KingdomPoint);
            KeepInside(kingdom);
        }

        float AngleOf(KingdomData kingdom)
        {
            var facing = Vector3.Dot(Vector3.Normalize(kingdom.KingdomPoint.Transform.Position - middle), toCamera);
            return MathF.Acos(Math.Clamp(facing, -1, 1)) * Rotations.ToDegrees;
        }
    }

    /// <summary>Only the kingdom in front tells all, above the numbers of the others.</summary>
    private static void Unfold(KingdomData kingdom, bool isOpen)
    {
        if (kingdom.IsOpen == isOpen)
            return;
        kingdom.IsOpen = isOpen;
        var card = kingdom.KingdomUI!.Object;
        card.SetActive("Number", !isOpen);
        card.SetActive("Details", isOpen);
        WidgetTree.AddDepth(card, isOpen ? FrontDepth : -FrontDepth);
    }

    private void KeepInside(KingdomData kingdom)
    {
        var card = kingdom.KingdomUI!.Transform;
        var room = (m_picture.Width - (kingdom.IsOpen ? OpenWidth : FoldedWidth) * curUIScale) / 2;
        card.LocalPosition = card.LocalPosition with { X = Math.Clamp(card.LocalPosition.X, -room, room) };
    }

    private void PlaceOver(SceneObject card, SceneObject point)
    {
        var seen = Camera.WorldToViewport(point.Transform.Position);
        card.Transform.LocalPosition = new Vector3((seen.X - 0.5f) * m_picture.Width,
            (seen.Y - 0.5f) * m_picture.Height, 0);
    }

    /// <summary>A kingdom can be tapped while it has a card.</summary>
    private Widget TakeCard(KingdomData kingdom)
    {
        Widget? card;
        while (m_kingdomUIs.TryPop(out card) && card == null)
        {
        }
        card = card != null ? card : UIRoot.Need("earth_kingdom_item").Clone(UIRoot).Need<Widget>();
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
            Unfold(kingdom, false);
            card.Object.Name = "kingdomInfoUI";
            card.Object.SetActive(false);
            kingdom.KingdomPoint.SetActive(false);
            m_kingdomUIs.Push(card);
        }
        kingdom.KingdomUI = null;
    }

    private void HideKingdomCards(PreviewerEarth earth) => earth.KingdomDatas.ForEach(Park);
}
