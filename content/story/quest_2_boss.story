# A deer dances in her sleep and blocks the gate.
scene scenario_bg_gate.png scenario_title_2.png bgm011_scenario_tension_comedy.ogg
enter left scenario_chara_fox.png "ヒバナ"
say left "坂の門だ！|……あれ、さっきの シカさんが|また おどってる？"
enter-large right scenario_chara_deer.png "マイ"
sway right
say right "むにゃ…… ひい、ふう、みい。|ここで くるっと ひとまわり……"
say left "おじゃまして ごめんなさい。|ちょっとだけ 通してください！"
sway right
say right "だめよぉ……|曲は まだ 百番まで あるの……"
music bgm009_scenario_scenariobattle_front_and_behind.ogg
quake
leave left
enter left scenario_chara_penguin.png "シブキ"
hop left
say left "百番なんて 待てるか！|@username、うしろから|こつんと いくぞ！"
curtain
