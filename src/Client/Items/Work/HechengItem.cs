namespace Willowgate;

/// <summary>One recipe: its product, its materials, and the buttons or the condition that hides them.</summary>
public abstract class RecipeRow : Component
{
    const int StarredMaterialText = 90050;
    const double ClickLockSeconds = 1;

    [Field] ItemCell product = null!;
    [Field] Label productName = null!;
    [Field] CostLine materials = null!;
    [Field] Label condition = null!;
    [Field] SceneObject hechengButton = null!;

    SynthesisDef _recipe = null!;
    double _clickedAt = double.NegativeInfinity;

    public void SetData(SynthesisDef recipe)
    {
        _recipe = recipe;
        var made = PropData.Parse(recipe.m_synthesis_id).FirstOrDefault() ?? new();
        product.Show(made);
        productName.Text = made.prop?.ColouredName ?? "";
        materials.Show(recipe.m_material);
        hechengButton.Active = SynthesisDefManager.IsHaveCondition(recipe.m_condition, out string unmet);
        condition.Text = unmet;
        Draw(recipe.m_material);
    }

    protected abstract void Draw(string material);

    protected static void DrawButton(SceneObject button, bool isAffordable, string caption)
    {
        button.Child("caption")!.Get<Label>()!.Text = caption;
        button.Get<Button>()!.LooksUsable = isAffordable;
        button.Child("redPoint")!.Active = isAffordable;
    }

    protected void ClickHecheng() => Synthesize(NpcOperation.SynthesizeOnce, SynthesisDefManager.IsMatEnough);
    protected void ClickHechengTen() => Synthesize(NpcOperation.SynthesizeTen, SynthesisDefManager.IsMatEnoughTen);

    async void Synthesize(NpcOperation operation, Func<string, bool, bool> isEnough)
    {
        if (Clock.Real - _clickedAt < ClickLockSeconds)
            return;
        _clickedAt = Clock.Real;
        // The row may show another recipe by the time the player answers.
        var recipe = _recipe;
        if (!isEnough(recipe.m_material, true))
            return;
        if (!SynthesisDefManager.HaveStarEquitItem(recipe.m_material)
            || await IStage.Current.Confirm(Helpers.Language(StarredMaterialText)))
            NpcOperations.Send(operation, recipe.m_id);
    }
}

/// <summary>The list layout: once or ten times.</summary>
public sealed class HechengItem : RecipeRow
{
    const string Lacking = "[918989]材料不足";

    [Field] SceneObject once = null!;
    [Field] SceneObject ten = null!;

    protected override void Draw(string material)
    {
        bool hasOnce = SynthesisDefManager.IsMatEnough(material, notify: false),
            hasTen = SynthesisDefManager.IsMatEnoughTen(material, notify: false);
        DrawButton(once, hasOnce, hasOnce ? "[F9BA76]合成一次" : Lacking);
        DrawButton(ten, hasTen, hasTen ? "[F9BA76]合成十次" : Lacking);
    }
}

/// <summary>The row layout: materials joined by plus signs, once only.</summary>
public sealed class HechengItem1 : RecipeRow
{
    const int SynthesizeText = 10307, LackingText = 10308;

    [Field] SceneObject once = null!;
    [Field] Sprite addSp = null!;

    protected override void Draw(string material)
    {
        Rows.Fill(addSp, [.. Cells.Numbers(material).Skip(1)], static (Sprite _, int[] _) => { });
        bool isAffordable = SynthesisDefManager.IsMatEnough(material, notify: false);
        DrawButton(once, isAffordable, Helpers.Language(isAffordable ? SynthesizeText : LackingText));
    }
}
