using System.Text;
using System.Xml.Linq;

namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>Writes a figure's files: model, palette, material, and the template that the game loads.</summary>
static class FigureFiles
{
    public static void Write(Build build, string kind, string name, MeshBuilder mesh, Skeleton? skeleton, Clip[] clips,
        string animator, MeshBuilder? crowd = null, MeshBuilder? portrait = null)
    {
        if (kind is "people" or "beasts" or "mounts")
            PoseCheck.Run(kind, name, XElement.Load(Path.Combine(build.Target, "animators", animator + ".xml")));
        string path = $"{kind}/{name}", renderer = $"<MeshRenderer mesh=\"{path}\" shared=\"{path}\" castShadow=\"true\"/>";
        build.Write($"models/{path}.glb", ModelFile.Write(mesh, skeleton, clips, crowd, portrait));
        build.Write($"pictures/palettes/{path}.png", mesh.Colours.ToPng());
        Text(build, $"materials/{path}.xml", $"<material kind=\"Lit\" texture=\"palettes/{path}\"/>\n");
        if (kind == "weapons")
        {
            build.Write($"pictures/palettes/{path}01.png", mesh.Colours.Gilded().ToPng());
            Text(build, $"materials/{path}01.xml", $"<material kind=\"Lit\" texture=\"palettes/{path}01\"/>\n");
        }
        Text(build, $"templates/{path}.xml", kind switch
        {
            "people" => Included("Person"),
            "beasts" or "mounts" => Included("Beast"),
            "weapons" => $"""
                <template>
                 <object name="{name}"> {renderer}
                  <include of="Shared/Glow" name="glow"> <MeshRenderer mesh="{path}" shared="glow"/> </include>
                 </object>
                </template>

                """,
            _ => $"""
                <template>
                 <object name="{name}">{(skeleton is null ? "" : $" <Skeleton model=\"{path}\"/> <Animator file=\"{animator}\"/>")} {renderer} </object>
                </template>

                """,
        });

        string Included(string shared) => $"""
            <template>
             <include of="Shared/{shared}" name="{name}">
              <Skeleton model="{path}"/> <Animator file="{animator}"/>
              <object name="body"> {renderer} </object>
             </include>
            </template>

            """;
    }

    static void Text(Build build, string path, string text) => build.Write(path, Encoding.UTF8.GetBytes(text));
}
